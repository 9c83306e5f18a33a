/*
 * Shows what a run or a sweep has brought and, after a run, sends the party on when it closes.
 * OnBattleResult tells the two apart, settles in `closeType` what follows and fills the window;
 * OnFrame counts down and confirms at zero. Closing by hand, by countdown or under power saving
 * ends in CloseForNextOrBack. There `runWaits` is taken once, so one result starts no more than
 * one teleport.
 */
#include "ui/battle/PopupBattleResult.h"

#include <algorithm>

#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "core/present/EffectAnimations.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/loop/Clock.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "player/SoldPiece.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "ui/battle/BattleMode.h"
#include "ui/framework/LocalizeString.h"
#include "ui/items/PopupReward.h"
#include "ui/power/PowerSaving.h"

REGISTER_COMPONENT(PopupBattleResult)

void PopupBattleResult::OnCreated() {
    // The height before any growth. ShowRewards adds to this value and not to the current height,
    // so results shown one after another do not pile up.
    baseHeight = layoutRect->SizeDelta().y;
    User::instance->eventBattleResult.Add(this, &PopupBattleResult::OnBattleResult);
}

PopupBattleResult::CloseType PopupBattleResult::ChooseCloseType() {
    if (!AutoSwitch::IsAutoNextDungeonOn())
        return CloseType::Close;
    const StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData& chapter = *stage.currentChapterData;
    BattleType type = chapter.GetBattleType();
    // A mode without a dungeon entry ends here as well, as if a ticket were lacking.
    if (!BattleMode::FindDungeon(type) || BattleMode::TicketsOf(type) < 1)
        return CloseType::NeedTicket;
    // Measured against the level after the one just fought: after level 4 the entry limit of level
    // 5 counts. Power equal to the limit is enough.
    double needed = PowerLimits::Of(chapter, stage.battleNum + 1).entry;
    return User::instance->GetTeamPower(chapter.uniqueId) < needed ? CloseType::NeedPower
                                                                   : CloseType::Next;
}

void PopupBattleResult::OnBattleResult(const ChapterCsvData& chapter,
                                       const std::vector<VEKReward>& rewards, int result, int time,
                                       int kill) {
    if (chapter.IsChapterField())
        return;
    // Nobody sweeps during a run, so even one without a second on its clock is told from a sweep.
    isSweep = time < 1 && &chapter != StageSystem::instance->currentChapterData;
    // Only a run leaves a party waiting to be moved; closing the result of a sweep moves nobody.
    runWaits = !isSweep;
    // No level follows on a lost one, even if the repeat is switched on again before the result.
    closeType = isSweep || result == 0 ? CloseType::Close : ChooseCloseType();
    // The window stays shut under power saving and the party goes straight on, which is why
    // `closeType` and `runWaits` must be settled before this.
    if (PowerSaving::IsOn())
        return CloseForNextOrBack();

    // Zero switches the countdown off for a sweep. A run gets 3 seconds before the next level and
    // 10 before the way back.
    remainCloseTime = isSweep                        ? 0
                      : closeType == CloseType::Next ? defaultCloseTimeForAutoNext
                                                     : defaultCloseTime;
    returnKey.LookAgain();
    SetOn(true);
    VnWidgetExtension::SetInteractableExt(buttonCancel, result > 0);
    ShowTexts(result, time, kill);
    ShowRewards(MergeRewards(WithSales(rewards)));
    Celebrate(result > 0);
}

void PopupBattleResult::ShowTexts(int result, int time, int kill) {
    // Failure is asked first, so a result of 0 reads as a defeat whatever else is true.
    textResult->text = result == 0 ? LC("<color=#ff0000>몬스터 처치 실패</color>")
                       : isSweep   ? Format(LC("소탕 완료 {0}회"), kill)
                                   : LC("몬스터 처치 완료!");
    textTime->text = isSweep ? "-" : Format(LC("{0}초"), time);
    textKill->text = isSweep || kill < 1 ? "-" : Format(LC("{0}마리"), kill);
    textCloseInfo->object->SetActive(!isSweep);
    RefreshCloseInfo();
}

void PopupBattleResult::ShowRewards(const std::vector<VEKReward>& rewards) {
    SceneObject& row = *basicBaseItem->object->Parent();
    int count = int(rewards.size());
    // Cells are added but not removed: after 8 rewards, a result with 3 reuses the first three and
    // hides the other five.
    while (row.ChildCount() < count)
        Instantiate(basicBaseItem, &row);
    for (int i = 0; i < row.ChildCount(); ++i) {
        SceneObject& cell = *row.Child(i);
        cell.SetActive(i < count);
        if (i >= count)
            continue;
        cell.GetComponent<Item>()->SetReward(rewards[size_t(i)], "+");
        cell.Find("Sold")->SetActive(SoldPiece::Is(rewards[size_t(i)]));
    }
    // Two rows are seen at once; a third looks in and invites to scroll.
    const GridLayoutGroup& grid = *row.GetComponent<GridLayoutGroup>();
    // Whole rows beyond the first, by integer division. With 5 columns, 5 rewards give 0, 6 give
    // 1, and 11 give 2, which is cut to 1.4. The inner max keeps an empty list from going below
    // zero.
    float moreRows = std::min(float(std::max(count - 1, 0) / grid.constraintCount), 1.4f);
    layoutRect->SetSizeDelta(
        {layoutRect->SizeDelta().x, baseHeight + moreRows * (grid.cellSize.y + grid.spacing.y)});
    // The new height has to be laid out before the scroll position is set, since that position is
    // relative to the content's size. 1 is the top.
    Layout::Rebuild(*layoutRect);
    row.GetComponentInParent<ScrollRect>()->SetVerticalNormalizedPosition(1);
}

void PopupBattleResult::Celebrate(bool won) {
    objectDefeat->SetActive(!won);
    confetti->object->SetActive(won);
    Image* board = layoutRect->object->Find("Frame")->GetComponent<Image>();
    // A defeat also has to stop the shine that an earlier victory may have left on the board.
    if (!won)
        return TweenVnExtension::DOShineStop(board);
    // The fade-out of an earlier closing could still be running and would work against this
    // fade-in. Both use real time because the game's clock stands still.
    Tweens::Kill(confetti.Get());
    confetti->alpha = 0;
    TweenVnExtension::DOFade(confetti.Get(), 1, .5f, ClockKind::real);
    TweenVnExtension::DOShineStart(board, .5f);
}

void PopupBattleResult::RefreshCloseInfo() {
    // Rounds to the nearest second: 2.6 shows 3 and 2.4 shows 2.
    int seconds = int(remainCloseTime + .5f);
    std::string line =
        Format(LC(closeType == CloseType::Next ? "{0}초후 다음 단계로 이동합니다."
                                               : "{0}초후 자동으로 결과창을 닫습니다."),
               seconds);
    // Names the reason why the repeat does not go on to the next level.
    if (closeType == CloseType::NeedTicket || closeType == CloseType::NeedPower)
        line = Format("{0}({1})", line,
                      LC(closeType == CloseType::NeedTicket ? "입장권 부족" : "전투력 부족"));
    textCloseInfo->text = line;
}

void PopupBattleResult::OnFrame() {
    returnKey.Watch(*buttonConfirm);
    // The countdown pauses in this state and later continues with the seconds it had left.
    bool isBehindAdvertisement = ViewSettings::IsPowerSaving() && !PowerSaving::IsOn();
    if (remainCloseTime <= 0 || isBehindAdvertisement)
        return;
    // Cut off at exactly zero, which the check above reads as no countdown, so the confirmation
    // below fires once.
    remainCloseTime = std::max(remainCloseTime - Clock::RealDelta(), 0.f);
    RefreshCloseInfo();
    if (remainCloseTime > 0)
        return;
    // Presses not yet delivered are dropped before the window goes, so that they do not land on
    // whatever appears in its place.
    EventSystem::DropPressesOnTheirWay();
    OnClickConfirm();
}

void PopupBattleResult::SetOff(bool _useCloseConfirm) {
    BaseFrame::SetOff(_useCloseConfirm);
    TweenVnExtension::DOFade(confetti.Get(), 0, .5f, ClockKind::real);
    CloseForNextOrBack();
}

// The teleport lets the game's clock run again.
void PopupBattleResult::CloseForNextOrBack() {
    // Stops the countdown as well when the player closes by hand, or OnFrame could confirm a
    // second time.
    remainCloseTime = 0;
    StageSystem& stage = *StageSystem::instance;
    // Whoever closes it for a departure of their own knows where that leads.
    if (!std::exchange(runWaits, false) || stage.teleporting)
        return;
    // On to the next level of the same row, or back to the field of the user's current chapter.
    // `at` throws for a number without a row, so that number must be in the table.
    if (closeType == CloseType::Next)
        stage.TeleportByUI(*stage.currentChapterData, stage.battleNum + 1);
    else
        stage.TeleportByUI(
            *ChapterCsvData::chapterNumDict.at(User::instance->userInfo->currentChapterNum), 1);
}

void PopupBattleResult::OnDisabled() {
    confetti->object->SetActive(false);
    BaseFrame::OnDisabled();
}
