/*
 * Passes news from the stage and the player on to the alerts, popups and tooltips that show it.
 * Toasts and adventure income may have to wait: each has one slot, which Tell fills and
 * OnLateFrame empties when the screen allows it. The other events are shown as they arrive, and
 * are dropped if their popup doesn't exist.
 */
#include "ui/battle/StageMessages.h"

#include "battle/stage/StageView.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/loop/Clock.h"
#include "player/PlayerView.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/Tooltips.h"
#include "ui/items/PopupReward.h"
#include "ui/quests/AlertReward.h"
#include "ui/quests/PopupOffLineReward.h"

REGISTER_COMPONENT(StageMessages)

namespace {
bool IsSummaryOpen() {
    const PopupOffLineReward* summary = PopupOffLineReward::instance;
    return summary && !summary->IsHidden();
}

// A missing manager counts as no open screen.
bool IsAnyScreenOpen() {
    const BackButtonManager* screens = BackButtonManager::instance;
    return IsSummaryOpen() || (screens && !screens->IsClear());
}
}  // namespace

// A newer message replaces one still waiting in the same slot. The direct call to OnLateFrame
// shows it at once if nothing is in the way.
void StageMessages::Tell(Message& waiting, Message message) {
    waiting = std::move(message);
    OnLateFrame();
}

void StageMessages::TellIncome(const std::string& text) {
    // Kept after it has been shown, so that TakeIncomeBack can put the same message in the slot
    // again.
    lastIncome = [this, text] {
        bubble = Tooltips::ShowAdventureGoldTooltip(text);
        bubbleUntil = Clock::RealTime() + 3;
    };
    Tell(income, lastIncome);
}

// It would lie on the headings of a screen that opens meanwhile. Whoever opened that has seen it;
// the summary at the login opens by itself, and it is told again after that.
void StageMessages::TakeIncomeBack() {
    if (bubble && Clock::RealTime() < bubbleUntil) {
        bubble->object->SetActive(false);
        if (IsSummaryOpen())
            income = lastIncome;
    }
    // Forgotten in any case, so a bubble is taken back at most once.
    bubble = nullptr;
}

void StageMessages::OnLateFrame() {
    bool isScreenOpen = IsAnyScreenOpen();
    if (isScreenOpen)
        TakeIncomeBack();
    if (IsSummaryOpen())
        return;
    // A toast waits only for the summary, not for other screens. The slot is emptied before the
    // message runs, so one that arrives meanwhile isn't lost. The toast goes first because it sets
    // toastUntil: shown at 10 for 2 seconds, it holds the income back until 12.
    if (Message show = std::exchange(toast, nullptr))
        show();
    // The two lie side by side, and overlap when the toast is long.
    if (income && !isScreenOpen && Clock::RealTime() >= toastUntil)
        std::exchange(income, nullptr)();
}

void StageMessages::OnCreated() {
    StageView::eventToast.Add(this, [this](const StageView::Toast& news) {
        // The news is copied into the message, which may run long after this event has ended.
        Tell(toast, [this, news] {
            toastUntil = Clock::RealTime() + news.seconds;
            if (AlertUI::instance)
                AlertUI::instance->ShowAlert(news.text, news.seconds, news.color, nullptr,
                                             !news.sound);
        });
    });
    StageView::eventAsk.Add(this, [](const StageView::Question& question) {
        if (PopupConfirm::instance)
            PopupConfirm::instance->SetTitleAndDesc(question.title, question.text, false,
                                                    question.onConfirm, {}, true);
    });
    // Closes only a question marked with reserveCloseByTeleport; other uses of the same popup stay
    // open.
    StageView::eventCloseQuestion.Add(this, [] {
        if (PopupConfirm::instance && PopupConfirm::instance->reserveCloseByTeleport)
            PopupConfirm::instance->SetOff(false);
    });
    StageView::eventFirstClear.Add(this, [](const ChapterCsvData& chapter) {
        if (AlertReward::instance)
            AlertReward::instance->ShowAlertRewards(Format(LC("{0} 클리어!"), chapter.name),
                                                    chapter.name, LC("클리어!"), chapter.rewards,
                                                    3);
    });
    PlayerView::eventRewards.Add(this, [](const PlayerView::Rewards& rewards) {
        if (PopupReward::instance)
            PopupReward::instance->SetEarned(rewards.list, rewards.title, rewards.rewardTitle);
    });
    PlayerView::eventAdventureIncome.Add(this, &StageMessages::TellIncome);
    PlayerView::eventInform.Add(this, [](const std::string& title, const std::string& text) {
        if (PopupSimpleConfirm::instance)
            PopupSimpleConfirm::instance->SetTitleAndDesc(title, text);
    });
    StageView::eventCloseAllFrames.Add(this, [] {
        if (BackButtonManager::instance)
            BackButtonManager::instance->CloseAll();
    });
}
