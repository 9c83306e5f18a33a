/*
 * Lists the monsters whose research has risen, with their levels before and after. SetResults
 * reuses the rows it already has, fits the height of the board to their number and opens the
 * popup.
 */
#include "ui/heroes/research/PopupMonsterResult.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/text/Format.h"
#include "ui/framework/ListEntries.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(CharacterMonsterUpgradeItem)
REGISTER_COMPONENT(PopupMonsterResult)

void CharacterMonsterUpgradeItem::SetUpgradeResult(const MonsterUpgradeResult& result) {
    imageMonster->sprite = CharacterIconSystem::GetMonster(result.csvData->uniqueId);
    textTitle->text =
        Format("{0} Lv.{1} → Lv.{2}", result.csvData->name, result.prevLevel, result.currentLevel);
}

void CharacterMonsterUpgradeItem::ShowUpgradeEffectAni() {
    HeroWidgets::ShowPurchase(imageMonster->object, {imageFrame->object}, nullptr);
}

void PopupMonsterResult::SetResults(const std::vector<MonsterUpgradeResult>& results) {
    using Row = CharacterMonsterUpgradeItem;
    // All rows are hidden first, or a shorter list would leave rows of the previous one visible.
    // Switching a row on again also triggers its flash.
    for (SceneObject* row : monsterItemParent->Children())
        row->SetActive(false);
    for (int i = 0; i < int(results.size()); ++i) {
        Row& row = ListEntries::At<Row>(*monsterItemParent, i);
        row.SetUpgradeResult(results[size_t(i)]);
        row.object->SetActive(true);
    }
    // From the third row on the list scrolls.
    RectTransform& board = *buttonConfirm->object->Parent()->rect;
    // One row gives a height of 286, two 388, three or more 490. An empty list is sized like one
    // row.
    board.SetSize({board.Size().x, 184 + 102 * float(std::clamp<size_t>(results.size(), 1, 3))});
    returnKey.LookAgain();
    SetOn(false);
}
