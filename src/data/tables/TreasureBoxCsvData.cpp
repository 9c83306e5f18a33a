/*
 * Loads the treasure boxes and gathers their ten numbered contents into one list of rewards. A
 * content has either a fixed amount or a list of amounts with a list of chances. Descriptions are
 * translated last, by the same method that serves a later change of language.
 */
#include "data/tables/TreasureBoxCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/text/LocalizeManager.h"
#include "data/text/WholeNumbers.h"

bool TreasureBoxCsvData::Load() {
    list.clear();
    if (!CsvReader::ReadList(list, "Tables/Tamberlo - TreasureBox"))
        return false;
    for (TreasureBoxCsvData* box : list) {
        box->descOri = box->desc;
        struct Content {
            VEKReward::Type type;
            int amount;
            const std::string& id;
            std::string amounts, rates;
        };
        // The first three contents alone have amount and rate columns; the others pass empty texts
        // and so take the fixed amount.
        const Content contents[] = {
            {box->type1, box->amount1, box->id1, box->amounts1, box->rates1},
            {box->type2, box->amount2, box->id2, box->amounts2, box->rates2},
            {box->type3, box->amount3, box->id3, box->amounts3, box->rates3},
            {box->type4, box->amount4, box->id4, {}, {}},
            {box->type5, box->amount5, box->id5, {}, {}},
            {box->type6, box->amount6, box->id6, {}, {}},
            {box->type7, box->amount7, box->id7, {}, {}},
            {box->type8, box->amount8, box->id8, {}, {}},
            {box->type9, box->amount9, box->id9, {}, {}},
            {box->type10, box->amount10, box->id10, {}, {}}};
        for (const Content& content : contents) {
            if (content.type == VEKReward::Type::none)
                continue;
            // A filled amounts text wins over the fixed amount: "1, 2, 3" needs rates such as "50,
            // 30, 20", while rates without amounts are ignored.
            if (content.amounts.empty())
                box->rewards.emplace_back(content.type, content.amount, content.id);
            else if (content.rates.empty())
                throw Error(ErrorKind::format, "Treasure box " + std::to_string(box->idx) +
                                                   " has amounts without rates");
            else
                box->rewards.emplace_back(content.type, WholeNumbers(content.amounts),
                                          Numbers(content.rates));
        }
    }
    // Needs descOri of the boxes, which the loop above has set.
    ReloadDesc();
    return true;
}

void TreasureBoxCsvData::ReloadDesc() {
    for (TreasureBoxCsvData* box : list)
        box->desc = LocalizeManager::GetString(box->descOri);
}
