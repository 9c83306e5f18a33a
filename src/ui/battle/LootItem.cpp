/*
 * Fills one cell: equipment that the table knows gets its own icon on the frame of its sub-rank,
 * and everything else gets the icon of its reward type on a plain frame.
 */
#include "ui/battle/LootItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "engine/gfx/SpriteLibrary.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(LootItem)

void LootItem::SetReward(const VEKReward& reward, const std::string& prefix) {
    auto item = EquipmentCsvData::dict.find(reward.id);
    // Equipment with an id missing from the table takes the plain branch too, so `item->second` is
    // read for an existing row only.
    if (reward.type == VEKReward::Type::equipment && item != EquipmentCsvData::dict.end()) {
        imageIcon->sprite = CharacterIconSystem::GetEquipmentIcon(reward.id);
        imageFrame->sprite = CharacterIconSystem::GetRankFrameSubRank(item->second->subRank);
    } else {
        imageIcon->sprite = TextReward::Icon(reward.type);
        imageFrame->SetSprite("cell_plain");
    }
    textCount->text = prefix + NumberHelper::GetNumString(reward.doubleAmount, 0);
}
