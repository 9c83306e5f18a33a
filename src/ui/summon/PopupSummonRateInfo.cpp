/*
 * Fills a table of equipment's chances once, when the popup is created: a line for each rank
 * letter, a column for each summon level.
 */
#include "ui/summon/PopupSummonRateInfo.h"

#include <algorithm>

#include "data/tables/EquipmentCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/RankHelper.h"
#include "ui/summon/SummonRules.h"

REGISTER_COMPONENT(SummonRateItem)
REGISTER_COMPONENT(PopupSummonRateInfo)

void SummonRateItem::SetItem(const SummonRateCsvData& row) {
    textRank->text = row.subRank;
    const auto& pieces = EquipmentCsvData::subRankEquipmentList;
    // The letter takes its colour from the first piece that bears it; if there is none, the label
    // keeps the colour it has.
    if (auto piece = std::ranges::find(pieces, row.subRank, &EquipmentCsvData::subRank);
        piece != pieces.end())
        textRank->color = RankHelper::GetColor((*piece)->rank);
    // The number of labels decides how many levels are shown, so a row needs at least as many
    // rates, or at() throws.
    for (size_t level = 0; level < textRates.size(); ++level) {
        float rate = row.summonRates.at(level);
        textRates[level]->text = SummonRateText(rate);
        textRates[level]->color.a = rate > 0 ? 1 : .45f;
    }
}

void PopupSummonRateInfo::OnCreated() {
    const auto& rows = SummonRateCsvData::typeDictDict.at(SummonRateCsvData::Type::equipment);
    auto summonRateItems = ListEntries::For<SummonRateItem>(*itemParent, rows.size());
    size_t next = 0;
    for (const auto& [subRank, row] : rows)
        summonRateItems[next++]->SetItem(*row);
}
