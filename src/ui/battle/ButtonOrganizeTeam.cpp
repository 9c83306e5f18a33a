/*
 * A tap on the button leads to the team editor for the type of battle now running. The dungeon or
 * the chapter frame is chosen by that type, the start popup gets the type and a stage or level,
 * and then it is told to open its team view. Apart from that, the component keeps the room marker
 * up to date when the game starts, when a team changes and when it is enabled.
 */
#include "ui/battle/ButtonOrganizeTeam.h"

#include <algorithm>

#include "battle/stage/StageSystem.h"
#include "data/tables/ChapterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/battle/TeleportPanel.h"

REGISTER_COMPONENT(ButtonOrganizeTeam)

void ButtonOrganizeTeam::OnCreated() {
    button->eventClick.Add(this, &ButtonOrganizeTeam::OnClickButton);
    User& user = *User::instance;
    user.eventStartGame.Add(this, &ButtonOrganizeTeam::RefreshRoom);
    user.eventChangeTeamCharacters.Add(this, [this](const std::string&) { RefreshRoom(); });
}

// Enabling can come before the user's data has started; the marker then stays as it is until
// eventStartGame calls again.
void ButtonOrganizeTeam::RefreshRoom() {
    const User& user = *User::instance;
    if (!room || !user.started)
        return;
    auto isIdle = [&](const Ref<AttributeContainer>& hero) {
        return user.userInfo->GetAttrChapterTeam(*hero, true).empty();
    };
    // An empty id in the team list is a free place. With "a", "", "b" and one hero in no chapter
    // team the marker shows; with a full team, or with no idle hero, it hides.
    room->SetActive(std::ranges::count(user.userInfo->GetTeamCharacters("chapter"), "") > 0 &&
                    std::ranges::any_of(user.attrList, isIdle));
}

void ButtonOrganizeTeam::OnClickButton() {
    const StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData& row = *stage.currentChapterData;
    BattleType type = row.GetBattleType();
    if (type != BattleType::chapter) {
        // While the party cheers, the team is put together for the next level.
        bool isWon = stage.stageState == StageState::PreEnd && stage.currentTeamMemberCount[0] > 0;
        dungeonFrame->SetOn(false);
        // The popup takes the last cleared level, as DungeonItem passes it. With battleNum 7 that
        // is 6 while the fight is undecided or lost, and 7 once it is won.
        popupBattleStart->SetBattleInfo(type, isWon ? stage.battleNum : stage.battleNum - 1);
    } else {
        chapterFrame->SetOn(false);
        // In the village nobody fights: a stage has to be chosen first.
        if (!row.IsChapterField())
            return;
        teleportPanel->GotoUI(row.chapter, row.num);
        popupBattleStart->SetBattleInfo(type, row.chapterNum);
    }
    popupBattleStart->followsParty = true;
    popupBattleStart->OnClickTeam();
}
