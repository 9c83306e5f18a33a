/*
 * Shows one adventure by its number: the heroes' row, the power, the income per minute and the
 * notice dot. Events of the user drive it, and each opening refreshes it in full. RefreshInfo
 * draws the row first and ends with RefreshNotice, which reads free places from that row.
 */
#include "ui/battle/AdventureItem.h"

#include <algorithm>

#include "data/text/NumberHelper.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/battle/TeamRow.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/StageLock.h"
#include "ui/heroes/PopupOrganizeTeam.h"

REGISTER_COMPONENT(AdventureItem)

void AdventureItem::OnCreated() {
    User& user = *User::instance;
    user.eventChangeAdventure.Add(this, [this](int) { RefreshInfo(); });
    user.eventClearedChapter.Add(this, &AdventureItem::RefreshInfo);
    user.eventChangeCharacter.Add(this, [this](CharacterInfo&) { RefreshNotice(); });
    // The dot depends on who is in the chapter team; changes to other teams don't matter here.
    user.eventChangeTeamCharacters.Add(this, [this](const std::string& team) {
        if (team == "chapter")
            RefreshNotice();
    });
    // A research that ends may add to the income.
    user.eventChangeUpgrade.Add(this, [this](const std::string&, int) {
        // A hidden item can skip this, as OnEnabled refreshes it anyway.
        if (IsActiveAndEnabled())
            RefreshInfo();
    });
    buttonAdventure->eventClick.Add(this,
                                    [this] { PopupOrganizeTeam::instance->SetAdventure(num); });
}

void AdventureItem::SetNum(int _num) {
    num = _num;
    textNum->text = ToStringLC(num, "N0");
}

void AdventureItem::RefreshInfo() {
    User& user = *User::instance;
    const UserInfo::Team* team = user.userInfo->GetAdventure(num);
    // With no team out, an empty one is drawn, which clears the heroes of the last.
    ShowTeamRow(*characterParent, team ? *team : UserInfo::Team());
    textPower->object->SetActive(team != nullptr);
    textReward->object->SetActive(team != nullptr);
    if (team) {
        auto [gold, ingots] = user.GetAdventureRewardPair(num, minute);
        textPower->text = Format(LC("<color=#3fc6f7>전투력 : </color>{0}"),
                                 NumberHelper::GetNumString(user.GetAdventurePower(num), 0));
        textReward->text = Format(LC("탐험 중 - 분당 돈 {0}, 강화석 {1} 획득"),
                                  NumberHelper::GetNumString(double(gold), 0),
                                  NumberHelper::GetNumString(double(ingots), 0));
    }
    RefreshNotice();
}

void AdventureItem::RefreshNotice() {
    const User& user = *User::instance;
    auto isFree = [&](const Ref<AttributeContainer>& hero) {
        return user.userInfo->GetAttrChapterTeam(*hero, true).empty();
    };
    // Lit when the chapter is unlocked, at least one child of the row is inactive, and some hero
    // is without a team. With four of five children active and one idle hero it lights; with all
    // five active it doesn't. A row without children counts as full.
    noticeChild->SetNotice(
        !StageLock::IsLocked(needChapterNum) &&
        !std::ranges::all_of(characterParent->Children(), &SceneObject::ActiveSelf) &&
        std::ranges::any_of(user.attrList, isFree));
}
