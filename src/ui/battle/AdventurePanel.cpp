/*
 * Numbers the adventure items and shows what all adventures earn together per minute, or a hint
 * while there are none.
 */
#include "ui/battle/AdventurePanel.h"

#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/battle/AdventureItem.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(AdventurePanel)

void AdventurePanel::OnCreated() {
    int num = 0;
    // Numbers follow the order in which the items are found, starting at 1, so moving an item in
    // the scene gives it another adventure.
    for (AdventureItem* item : parentAdventureItems->GetComponentsInChildren<AdventureItem>(true))
        item->SetNum(++num);
    User::instance->eventChangeAdventure.Add(this, [this](int) { RefreshInfo(); });
    User::instance->eventChangeUpgrade.Add(this, [this](const std::string&, int) {
        if (IsActiveAndEnabled())
            RefreshInfo();
    });
}

void AdventurePanel::RefreshInfo() {
    constexpr int lastNum = 100;
    User& user = *User::instance;
    double gold = 0, ingots = 0;
    // The keys are numbers as text. One that isn't a number becomes 0 and is left out, as is 101;
    // "1" to "100" count.
    for (const auto& [key, team] : user.userInfo->adventures)
        if (int num = std::atoi(key.c_str()); num >= 1 && num <= lastNum) {
            auto income = user.GetAdventureRewardPair(num, AdventureItem::minute);
            gold += double(income.first);
            ingots += double(income.second);
        }
    // Goes by the whole map, not by the numbers that were counted above.
    objectHint->SetActive(user.userInfo->adventures.empty());
    textAdventureTotalReward->object->Parent()->SetActive(!user.userInfo->adventures.empty());
    textAdventureTotalReward->text =
        Format(LC("탐험 보상 합계 - 분당 돈 {0}, 강화석 {1} 획득"),
               NumberHelper::GetNumString(gold, 0), NumberHelper::GetNumString(ingots, 0));
}
