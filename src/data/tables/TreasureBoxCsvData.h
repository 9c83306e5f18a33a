/*
 * Describes a treasure box by its columns and by the rewards that Load builds from them. The
 * shared list holds the boxes in the order the reader gives them.
 */
#pragma once

#include <string>
#include <vector>

#include "data/VEKReward.h"
#include "engine/base/Fields.h"

// What lies in a treasure box; the first three contents may hold one of several amounts.
class TreasureBoxCsvData {
public:
    FIELDS(TreasureBoxCsvData, idx, count, desc, type1, amount1, amounts1, rates1, id1, type2,
           amount2, amounts2, rates2, id2, type3, amount3, amounts3, rates3, id3, type4, amount4,
           id4, type5, amount5, id5, type6, amount6, id6, type7, amount7, id7, type8, amount8, id8,
           type9, amount9, id9, type10, amount10, id10)

    int idx = 0, count = 0;
    // The first is the text on show, the second the key it is translated from at each reload.
    std::string desc, descOri;
    VEKReward::Type type1{}, type2{}, type3{}, type4{}, type5{}, type6{}, type7{}, type8{}, type9{},
        type10{};
    // For the first three contents this counts only while the matching amounts text is empty.
    int amount1 = 0, amount2 = 0, amount3 = 0, amount4 = 0, amount5 = 0, amount6 = 0, amount7 = 0,
        amount8 = 0, amount9 = 0, amount10 = 0;
    std::string amounts1, amounts2, amounts3;  // "1, 2, 3"
    std::string rates1, rates2, rates3;        // their chances in percent
    std::string id1, id2, id3, id4, id5, id6, id7, id8, id9, id10;
    // Contents of type none are skipped, so positions here may differ from the column numbers.
    std::vector<VEKReward> rewards;

    static inline std::vector<TreasureBoxCsvData*> list;

    static void StaticInit() { list.clear(); }
    static bool Load();
    static void ReloadDesc();
};
