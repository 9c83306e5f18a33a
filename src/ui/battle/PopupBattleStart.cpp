/*
 * Lets the player pick a stage or dungeon level, check the team against its power limits and start
 * the battle. SetBattleInfo sets the mode and level and opens the window; arrows, the team popup
 * and events from stage and user then change that state and have it redrawn through RefreshInfo.
 * `currentNum` and `clearedNum` count chapter numbers or dungeon levels depending on `battleType`,
 * so they mean nothing without it. OnClickStart makes the checks, and StartBattle saves an edited
 * team, teleports and closes the windows.
 */
#include "ui/battle/PopupBattleStart.h"

#include <algorithm>

#include "battle/stage/StageSystem.h"
#include "battle/units/CharacterIconSystem.h"
#include "core/async/DelayCall.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/PopupBattleSweep.h"
#include "ui/battle/TeamRow.h"
#include "ui/battle/TeleportPanel.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/PopupOrganizeTeam.h"

REGISTER_COMPONENT(PopupBattleStart)

void PopupBattleStart::OnCreated() {
    buttonStartNormal->eventClick.Add(this, &PopupBattleStart::OnClickStart);
    buttonPrev->eventClick.Add(this, &PopupBattleStart::OnClickPrev);
    buttonNext->eventClick.Add(this, &PopupBattleStart::OnClickNext);
    buttonSweep->eventClick.Add(this, &PopupBattleStart::OnClickSweep);
    buttonTeam->eventClick.Add(this, &PopupBattleStart::OnClickTeam);
    popupOrganizeTeam->eventChangeTeam.Add(this, &PopupBattleStart::OnChangeTeam);
    // The fight goes on behind this window, and may win what it is about.
    StageSystem& stage = *StageSystem::instance;
    stage.eventClearStage.Add(this, [this, &stage](const ChapterCsvData& cleared) {
        // Where the next new level is offered, nobody wants to pay for it once more.
        if (cleared.GetBattleType() == battleType && currentNum == stage.battleNum &&
            clearedNum < currentNum)
            followsParty = true;
        // The larger value wins, because SetBattleInfo may have set it above or below what has
        // been cleared by now.
        clearedNum = std::max(clearedNum, ClearedNum());
        if (object->ActiveInHierarchy())
            RefreshButtons();
        // Any other clear only updates the buttons; the window moves up when the stage is about to
        // end.
        if (stage.stageState != StageState::PreEnd)
            return;
        // A dungeon goes up one level within the same row, whereas a chapter goes on to the row
        // that follows, if there is one.
        if (cleared.IsChapterDungeon())
            FollowParty(cleared, stage.battleNum + 1);
        else if (cleared.nextData)
            FollowParty(*cleared.nextData, 1);
    });
    // Catches the starts that no clear announced. FollowParty ignores a number that is not higher,
    // so hearing of the same step twice does no harm.
    stage.eventStartStage.Add(this, [this, &stage](const ChapterCsvData& started) {
        FollowParty(started, stage.battleNum);
    });
    User::instance->eventChangePower.Add(this, [this](double, double, double) {
        if (object->ActiveInHierarchy())
            RefreshInfo();
    });
    if (popupBattleSweep) {
        popupBattleSweep->eventComplteSweep.Add(this, &PopupBattleStart::OnCompleteSweep);
        popupBattleSweep->eventNothingLeft.Add(this, [this] {
            if (object->ActiveInHierarchy())
                SetOff();
        });
    }
}

void PopupBattleStart::OnDisabled() {
    // An edited team lasts only as long as the window is open, so StartBattle has to save it
    // before the windows are closed.
    tempTeamCharacters.clear();
    BaseFrame::OnDisabled();
}

void PopupBattleStart::SetBattleInfo(BattleType type, int num) {
    // Comes first, since IsChapter and ClearedNum below depend on it.
    battleType = type;
    // A chapter opens at `num` itself, a dungeon one level above it: with level 4 cleared it opens
    // at 5.
    currentNum = IsChapter() ? num : num + 1;
    // Whoever repeats a lower level may go up again from there.
    clearedNum = IsChapter() ? ClearedNum() : std::max(num, ClearedNum());
    const BattleMode* dungeon = BattleMode::FindDungeon(type);
    imageKeyIcon->object->Parent()->SetActive(dungeon != nullptr);
    if (dungeon)
        imageKeyIcon->sprite = TextReward::Icon(dungeon->ticketType);
    tempTeamCharacters.clear();
    // Reset on each opening, so a caller that wants the window to follow the party must set it
    // after this call.
    followsParty = false;
    SetOn();
    RefreshInfo();
}

int PopupBattleStart::ClearedNum() const {
    return IsChapter() ? User::instance->userInfo->clearedChapterNum
                       : BattleMode::ClearedOf(battleType);
}

// Each chapter stage has a row of its own, while all levels of a dungeon share one, which is why
// the level is passed along separately. `at` throws if the row is missing, so `currentNum` must
// stay on numbers that exist.
const ChapterCsvData& PopupBattleStart::Row() const {
    return IsChapter() ? *ChapterCsvData::chapterNumDict.at(currentNum)
                       : *ChapterCsvData::dict.at(EnumName(battleType));
}

// An edited team is measured before it is saved, so the power shown and the power checked at the
// start belong to the same heroes.
double PopupBattleStart::TeamPower() const {
    return tempTeamCharacters.empty() ? User::instance->GetTeamPower(EnumName(battleType))
                                      : User::instance->GetTempTeamPower(tempTeamCharacters);
}

void PopupBattleStart::RefreshButtons() {
    buttonPrev->interactable = currentNum > (IsChapter() ? ChapterCsvData::firstFieldNum : 1);
    // One step beyond the cleared level is allowed: with 4 cleared, the arrow leads from 4 to 5
    // but not from 5 to 6. Chapters also need a following row.
    buttonNext->interactable = clearedNum >= currentNum && (!IsChapter() || Row().nextData);
    buttonSweep->object->SetActive(!IsChapter());
    // There is nothing to sweep until a first level has been cleared.
    VnWidgetExtension::SetInteractableExt(buttonSweep, clearedNum > 0);
    if (buttonSellEquipment)
        buttonSellEquipment->object->SetActive(!IsChapter());
}

void PopupBattleStart::RefreshInfo() {
    RefreshButtons();
    const ChapterCsvData& row = Row();
    const BattleMode* dungeon = BattleMode::FindDungeon(battleType);
    // A mode that is neither chapter nor dungeon takes its title from the name in its row.
    std::string kind = IsChapter() ? LC("챕터") : dungeon ? LC(dungeon->title) : row.name;
    textTitle->text = IsChapter() ? Format(LC("챕터 {0}-{1}"), row.chapter, row.num)
                                  : Format("{0} {1}", kind, currentNum);
    textTeamType->text = Format("{0} - {1}", LC("편성된 팀"), kind);
    imageContent->sprite = CharacterIconSystem::GetBanner(IsChapter() ? row.prefab : row.uniqueId);
    double power = TeamPower();
    PowerLimits::Of(row, currentNum).Show(*textNeedPower, *textRecommendPower, power);
    textMyPower->text = Format(LC("<color=#3fc6f7>선택된 팀 전투력 :</color> {0}"),
                               NumberHelper::GetNumString(power, 0));
    ShowTeamRow(*teamCharacterParent,
                tempTeamCharacters.empty()
                    ? User::instance->userInfo->GetTeamCharacters(EnumName(battleType))
                    : tempTeamCharacters);
}

void PopupBattleStart::FollowParty(const ChapterCsvData& stage, int level) {
    if (!followsParty || !object->ActiveInHierarchy() || stage.GetBattleType() != battleType)
        return;
    // The number to compare depends on the mode: the chapter's own number, or the level.
    int num = IsChapter() ? stage.chapterNum : level;
    if (num <= currentNum)
        return;  // after a defeat the team is put together for the stage that was lost
    currentNum = num;
    RefreshInfo();
    // The team popup keeps a number of its own and has to hear of the move as well.
    popupOrganizeTeam->SetBattleNum(num);
}

void PopupBattleStart::OnClickPrev() {
    followsParty = false;
    // Levels are counted down and stop at 1, but chapters go through the linked row, so their
    // numbers need not be consecutive.
    if (!IsChapter())
        currentNum = std::max(1, currentNum - 1);
    else if (currentNum > ChapterCsvData::firstFieldNum)
        currentNum = Row().prevData->chapterNum;
    RefreshInfo();
}

void PopupBattleStart::OnClickNext() {
    followsParty = false;
    // No check against `clearedNum` here: that limit is kept by the button, which RefreshButtons
    // makes unclickable.
    if (!IsChapter())
        ++currentNum;
    else if (Row().nextData)
        currentNum = Row().nextData->chapterNum;
    RefreshInfo();
}

void PopupBattleStart::OnClickTeam() {
    popupOrganizeTeam->SetType(EnumName(battleType), currentNum);
}

// Whoever has put a new team together and closes the popup believes that it fights from now on.
void PopupBattleStart::OnClickClose() {
    // Compared with the saved team, so an edit that ended where it began raises no notice.
    if (!tempTeamCharacters.empty() &&
        tempTeamCharacters != User::instance->userInfo->GetTeamCharacters(EnumName(battleType)))
        AlertUI::Show("팀이 바뀌지 않았어요. 다시 편성한 뒤 전투 시작을 누르세요.");
    // Done before the base class closes the window, so that the panel beneath already shows the
    // stage this one had followed to.
    if (followsParty && IsChapter())
        TeleportPanel::Instance()->GotoUI(Row().chapter, Row().num);  // lies beneath
    BaseFrame::OnClickClose();
}

void PopupBattleStart::OnChangeTeam(const std::vector<std::string>& teamCharacters) {
    tempTeamCharacters = teamCharacters;
    RefreshInfo();
}

void PopupBattleStart::OnClickSweep() {
    if (popupBattleSweep && BattleEntry::CheckNoDungeonRuns())
        popupBattleSweep->SetType(battleType);
}

void PopupBattleStart::OnCompleteSweep(BattleType type) {
    // A sweep of another mode changes nothing that is shown here.
    if (type == battleType)
        RefreshInfo();
}

void PopupBattleStart::SetButtonsInteractable(bool value) {
    VnWidgetExtension::SetInteractableExt(buttonStartNormal, value);
    BaseFrame::SetButtonsInteractable(value);
}

void PopupBattleStart::OnClickStart() {
    using namespace BattleEntry;
    constexpr int arcadeLesson = 7, chapterLesson = 11;
    // Guide and power are checked for each mode, and the first check that fails ends the attempt.
    // The power must meet the entry limit, not the recommended one.
    if (!CheckGuide({arcadeLesson, chapterLesson}) ||
        !CheckPower(TeamPower(), PowerLimits::Of(Row(), currentNum).entry))
        return;
    // A mode without a dungeon entry counts as having no tickets.
    int tickets = BattleMode::FindDungeon(battleType) ? BattleMode::TicketsOf(battleType) : 0;
    // Chapters skip both checks. For the rest, the inventory is looked at only once the tickets
    // suffice.
    if (IsChapter() || (CheckTickets(tickets) && CheckInventory()))
        StartBattle();
}

void PopupBattleStart::StartBattle() {
    // Keeps a second click from starting the battle again before the delayed call has run.
    EnableButtons(false);
    // The team has to be saved before the teleport, and before closing the windows empties the
    // edited list.
    if (!tempTeamCharacters.empty())
        User::instance->SetTeamCharacters(EnumName(battleType), tempTeamCharacters);
    UiSound::Play(&AudioClips::costumeSelectSound);
    // Row and level are fixed now, not when the call runs, because an event in between could still
    // change `currentNum`. The reference points into the chapter table and not into this window. A
    // chapter starts at level 1, since its row already names the stage.
    vn::delayCallIgnoreTimeScale(0, [&row = Row(), level = IsChapter() ? 1 : currentNum] {
        StageSystem::instance->TeleportByUI(row, level);
        BackButtonManager::instance->CloseAll();
    });
}
