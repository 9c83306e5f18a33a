/*
 * Plays the dice event roll by roll, keeping the outcome apart from its show. A roll reports its
 * face to ResultDice, which charges the fee, moves the stored cell, grants the reward and asks for
 * a save. Only then do timed steps bring the marker after it: ShowDicePos walks cell by cell,
 * BatchNextStartDice rolls again while the batch lasts, and ShowPopupResult lists the rewards and
 * unlocks the buttons. The one pending step is held in nextStep until OnFrame has counted down to
 * it.
 */
#include "ui/luck/DicePanel.h"

#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/luck/RewardWheel.h"

REGISTER_COMPONENT(DicePanel)

namespace {
constexpr int cellCount = 16;

VEKReward RewardOf(int cell) {
    // The tests run in order: after the odd cells and 0, 4, 8 and 12, only 2, 6, 10 and 14 are
    // left for dia.
    if (cell % 2 == 1)
        return {RewardType::eventCoin, cell == 7 ? 550 : 250};
    if (cell % 4 == 0)
        return {RewardType::extraction, 32};
    return {RewardType::dia, cell == 2 ? 15 : 16};
}

// The record may hold any number.
int StoredCell() {
    // The remainder keeps the sign of the dividend, so -3 stays -3 and the addition makes it 13;
    // 19 gives 3, then 19, and the second remainder brings it back to 3.
    return (User::instance->userInfo->dicePosIdx % cellCount + cellCount) % cellCount;
}
}  // namespace

EventGamePanel::Game DicePanel::Rules() const {
    return {ServerEventType::dice, "dice", "주사위가 부족합니다.", "주사위 인터넷 연결 실패."};
}

void DicePanel::OnCreated() {
    EventGamePanel::OnCreated();
    items = ListEntries::For<Item>(*itemParent, cellCount);
    for (int cell = 0; cell < cellCount; ++cell) {
        items[size_t(cell)]->SetReward(RewardOf(cell));
        items[size_t(cell)]->fxResult->SetActive(false);
    }
    MoveMarker(StoredCell());
    // A new season begins at the first cell.
    User::instance->eventChangeServerEvent.Add(this, [this] {
        // With a step pending the marker is left alone: a walk reads the stored cell anew at each
        // cell and ends there.
        if (!nextStep)
            MoveMarker(StoredCell());
    });
    dice->eventDiceRollEnd.Add(this, [this](int face) { ResultDice(face, _curFee); });
    auto showCoins = [this](const std::string& key, int value) {
        if (key == "eventCoin")
            textResource->text = ToStringLC(value, "N0");
    };
    User::instance->EventUpdateUserInfoInt.Add(this, showCoins);
    showCoins("eventCoin", User::instance->userInfo->eventCoin);
}

void DicePanel::After(float seconds, void (DicePanel::*step)()) {
    remainTime = seconds;
    nextStep = step;
}

void DicePanel::OnFrame() {
    if (remainGoalTime > 0 && (remainGoalTime -= Clock::RealDelta()) <= 0)
        diceGoalEffect->SetActive(false);
    // The step is cleared before it runs, so that it can set the next one through After. At most
    // one step runs per frame.
    if (nextStep && (remainTime -= Clock::RealDelta()) <= 0)
        (this->*std::exchange(nextStep, nullptr))();
}

void DicePanel::StartDiceByAd(bool result) {
    if (PopupWaitPanel::instance->IsHidden())
        return;
    PopupWaitPanel::instance->SetOff();
    if (result)
        StartDice(0, 1);
    else
        AlertUI::Show("광고 보기에 실패하였습니다.");
}

void DicePanel::StartDice(int fee, int count) {
    _curFee = fee;
    SetButtonInteractables(false);
    resultRewards.clear();
    batchCount = count;
    MoveTime = .2f;
    dice->RollFast();
    UiSound::Play(&AudioClips::diceStartSound);
}

void DicePanel::Finish() {
    // A pending step means an unfinished game. Dropping it ends walk and batch, but the rolls made
    // so far are already granted, so listing them is enough.
    if (std::exchange(nextStep, nullptr))
        ShowPopupResult();
}

void DicePanel::BatchNextStartDice() {
    // A batch ends early when the dice run out, with the rewards of the rolls already made.
    if (Tokens() < 1)
        return ShowPopupResult();
    MoveTime = batchCount < 30 ? .02f : .01f;
    dice->RollFast();
}

void DicePanel::ResultDice(int resultNum, int fee) {
    User& user = *User::instance;
    if (fee > 0)
        user.AddInt("dice", -fee);
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "이벤트",
                                                  .type = "주사위",
                                                  .cause = fee > 0 ? "사용" : "광고",
                                                  .detail = "1회",
                                                  .resourceType = "주사위",
                                                  .resource = double(Tokens()),
                                                  .resourceDelta = -double(fee)});
    UiSound::Play(&AudioClips::diceResultSound);
    // From cell 14 a roll of 5 reaches 19, which counts a lap and stores cell 3.
    int reached = StoredCell() + resultNum;
    if (reached >= cellCount)
        user.AddQuestCount(QuestMission::diceRotate, 1);
    user.userInfo->dicePosIdx = reached % cellCount;
    user.InvokeEventUpdateUserInfoInt("dicePosIdx", StoredCell(), true);
    user.GetReward(resultRewards.emplace_back(RewardOf(StoredCell())),
                   {.eventName = "이벤트",
                    .type = "주사위",
                    .cause = "사용",
                    .detail = Format(LC("{0}회"), 1)});
    GameSaveDataManager::instance->SaveToServerNow(false);
    After(MoveTime, &DicePanel::ShowDicePos);
}

void DicePanel::MoveMarker(int cell) {
    items[size_t(currentPosIdx)]->object->Find("Select")->SetActive(false);
    currentPosIdx = cell;
    items[size_t(cell)]->object->Find("Select")->SetActive(true);
    marker->SetAnchoredPosition(items[size_t(cell)]->object->rect->AnchoredPosition());
}

void DicePanel::ShowDicePos() {
    MoveMarker((currentPosIdx + 1) % cellCount);
    UiSound::Play(currentPosIdx == 0 ? &AudioClips::dicePosMoveGoalSound
                                     : &AudioClips::dicePosMoveSound);
    if (currentPosIdx == 0)
        ShowGoalEffect();
    if (currentPosIdx != StoredCell())
        return After(MoveTime, &DicePanel::ShowDicePos);
    HeroWidgets::Restart(items[size_t(currentPosIdx)]->fxResult);
    // Each roll adds one reward, so the size is the number of rolls done.
    if (int(resultRewards.size()) < batchCount)
        After(.3f, &DicePanel::BatchNextStartDice);
    else
        After(.5f, &DicePanel::ShowPopupResult);
}

void DicePanel::ShowPopupResult() {
    UiSound::Play(&AudioClips::diceResultPopupSound);
    ShowLuckResults(resultRewards, LC("주사위 결과"));
    SetButtonInteractables(true);
}

void DicePanel::ShowGoalEffect() {
    HeroWidgets::Restart(diceGoalEffect);
    remainGoalTime = 1;
}
