/*
 * Links each rank's toggle to its entry in the player's autoSellOption list. Creation loads the
 * saved entries into the toggles. A later flip is checked against the weapon summon level, then
 * written to the list and saved as JSON.
 */
#include "ui/items/AutoSellOptionPanel.h"

#include <algorithm>

#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "player/SavePort.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(AutoSellOptionPanel)

namespace {
constexpr auto& ranks = GameConst::EquipmentRankStrs;
}

int AutoSellOptionPanel::RequiredSummonLevel(size_t rankIdx) {
    // One entry per rank, lowest first. Index 4 asks for level 3, so a player at level 2 is
    // refused. The two zeros at the end let any level pass.
    constexpr std::array<int, ranks.size()> levels{1, 1, 1, 1, 3, 6, 9, 12, 15, 18, 0, 0};
    return levels.at(rankIdx);
}

void AutoSellOptionPanel::OnCreated() {
    std::vector<Toggle*> toggles = object->GetComponentsInChildren<Toggle>(true);
    for (size_t i = 0; i < ranks.size(); ++i) {
        std::string rank(ranks[i]);
        Toggle& toggle = *toggles.at(i);
        toggleSubrank[rank] = &toggle;
        toggle.SetSilently(User::instance->userInfo->autoSellOption.at(i) == 1);
        toggle.eventValueChanged.Add(this, [this, rank](bool on) { OnToggleSubrank(rank, on); });
    }
}

void AutoSellOptionPanel::OnToggleSubrank(const std::string& subrank, bool isOn) {
    UserInfo& player = *User::instance->userInfo;
    auto index = size_t(std::ranges::find(ranks, subrank) - ranks.begin());
    if (int level = RequiredSummonLevel(index); isOn && player.summonLevelWeapon < level) {
        AlertUI::instance->ShowAlert(Format(LC("소환 레벨이 {0}이상 이어야 합니다."), level));
        // Should this bring the handler back with isOn false, the level check is skipped, so it
        // cannot loop.
        return toggleSubrank.at(subrank)->Set(false);
    }
    player.autoSellOption.at(index) = isOn;
    SavePort::setString("autoSellOption", FJson::Serialize(player.autoSellOption));
    SavePort::setRemainSaveTime(1);
}
