/*
 * Fills the list with the research rows of the normal type and sets how many levels a press buys.
 * The tabs pass their step to all items, while the items do the selling themselves. Changes of
 * gold and of upgrades lead back to RefreshNotice, which renews the dots and the limit display.
 */
#include "ui/heroes/research/CharacterUpgradePanel.h"

#include <algorithm>

#include "data/tables/CharacterUpgradeCsvData.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/CharacterUpgradeItem.h"

REGISTER_COMPONENT(CharacterUpgradePanel)

void CharacterUpgradePanel::OnCreated() {
    const auto& rows = CharacterUpgradeCsvData::typeListDict[CharacterUpgradeCsvData::Type::normal];
    characterUpgradeItems =
        ListEntries::For<CharacterUpgradeItem>(*characterUpgradeParent, rows.size());
    for (size_t i = 0; i < rows.size(); ++i)
        characterUpgradeItems[i]->SetCharacterUpgrade(*rows[i]);
    upgradeLevelTabMenu->eventActivate.Add(this, &CharacterUpgradePanel::OnActiveUpgradeTab);
    User& user = *User::instance;
    user.EventUpdateUserInfoLong.Add(this, &CharacterUpgradePanel::OnChangeGold);
    user.eventChangeUpgrade.Add(this, [this](const std::string&, int) { RefreshNotice(); });
    RefreshNotice();
}

void CharacterUpgradePanel::OnActiveUpgradeTab(TabItem& tabItem) {
    // The step follows from the tab's place among its siblings: first 1, second 10, any later one
    // 100. Reordering the tabs in the scene changes what they mean.
    int place = tabItem.object->SiblingIndex();
    for (CharacterUpgradeItem* item : characterUpgradeItems)
        item->SetUpgradeLevel(place == 0 ? 1 : place == 1 ? 10 : 100);
    RefreshNotice();
}

void CharacterUpgradePanel::OnChangeGold(const std::string& key, int64_t) {
    if (key == "gold")
        RefreshNotice();
}

void CharacterUpgradePanel::RefreshNotice() {
    noticeChild->SetNotice(HeroWidgets::RefreshDots(characterUpgradeItems));
    int highest = 0;
    // Finished lines are left out: levels 30, 42 and a finished 50 give 42. If all are finished,
    // it stays 0.
    for (const CharacterUpgradeItem* item : characterUpgradeItems)
        if (!item->IsMaxUpgrade(item->Level()))
            highest = std::max(highest, item->Level());
    HeroGrowth::ShowLimit(*this, highest);
}
