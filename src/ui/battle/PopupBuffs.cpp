/*
 * Trades a watched advertisement for time of a buff, one buff at a time. ReqGetBuff turns away
 * what can't be asked for, sets currentBuff and puts up the wait panel; the advertisement's
 * outcome, or a plain true for a free buff, goes to AdRewardResultCallback, which starts Request.
 * A failed advertisement and a finished request both end in Rest, which clears currentBuff and
 * gives the buttons back. currentBuff locks the whole way, rewardHttpWait just the part at the
 * server.
 */
#include "ui/battle/PopupBuffs.h"

#include <algorithm>

#include "core/async/DelayCall.h"
#include "core/log/Trace.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/QuestCsvData.h"
#include "net/HttpNetworkManager.h"
#include "player/AdBuff.h"
#include "player/User.h"
#include "presentation/sound/AudioClips.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/ServerRequest.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/store/RewardAdManager.h"

REGISTER_COMPONENT(PopupBuffs)

namespace {
constexpr const char* buffQuest = "main_getBuff4";

// Until the player has had all four at once, a buff that is not running needs no advertisement.
bool IsLearning() { return User::instance->GetQuestCount(buffQuest) == 0; }

void OnGranted(const AdBuff& buff) {
    // The quest counts when every buff has time left at this moment; a single one that has run out
    // prevents it.
    if (std::ranges::all_of(AdBuff::all,
                            [](const AdBuff* one) { return one->RemainSeconds() > 0; }))
        User::instance->AddQuestCount(QuestMission::getBuff4, 1);
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = "광고", .type = "버프", .detail = buff.label, .time = buff.RemainSeconds()});
    HttpNetworkManager::instance->SendReservedLogs(false);
}

void OnRefused(const AdBuff& buff, const Json& reply) {
    ServerRequest::TellReason(reply);
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "게임오류",
                                                  .type = "버프",
                                                  .cause = GetFieldString(reply, "failReason"),
                                                  .detail = buff.label});
}
}  // namespace

void PopupBuffs::OnCreated() {
    buttonAttack->eventClick.Add(this, [this] { ReqGetBuff(AdBuff::attack); });
    buttonEpRegen->eventClick.Add(this, [this] { ReqGetBuff(AdBuff::epRegen); });
    buttonLifeArmor->eventClick.Add(this, [this] { ReqGetBuff(AdBuff::lifeArmor); });
    buttonReward->eventClick.Add(this, [this] { ReqGetBuff(AdBuff::reward); });
}

// It may have been closed before its keys came back.
void PopupBuffs::OnEnabled() {
    BaseFrame::OnEnabled();
    // While currentBuff is set the buttons stay off on reopening, and Rest turns them on later.
    SetButtonsInteractable(!currentBuff);
    ShowOffers(!User::instance->HasAdRemoveItem());
}

// Who has paid for no advertisements has all four buffs for ever, and is asked to watch none.
void PopupBuffs::ShowOffers(bool value) {
    for (const Ref<Button>& button : {buttonAttack, buttonEpRegen, buttonLifeArmor, buttonReward}) {
        // Each button shares its parent with a child named "Always", and exactly one of the two is
        // shown.
        button->object->SetActive(value);
        button->object->Parent()->Find("Always")->SetActive(!value);
    }
    textLimit->text = LC(value ? "버프 시간은 최대 24시간 까지만 채울 수 있습니다."
                               : "광고 없는 보상, 늘 켜진 버프 4개");
}

void PopupBuffs::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    for (const Ref<Button>& button : {buttonAttack, buttonEpRegen, buttonLifeArmor, buttonReward})
        VnWidgetExtension::SetInteractableExt(button, value);
}

void PopupBuffs::ReqGetBuff(const AdBuff& buff) {
    if (currentBuff)
        return;
    // A buff with exactly adBlockTime left may still be extended; one second more is turned away.
    if (buff.RemainSeconds() > adBlockTime)
        return AlertUI::Show("버프 시간은 최대 24시간 까지만 채울 수 있습니다.");
    // A learner whose buff has 0 seconds left gets it free; with 600 seconds left the same player
    // watches an advertisement to extend it.
    bool isFree = IsLearning() && buff.RemainSeconds() <= 0;
    if (!isFree && User::instance->HasAdRemovalInMail())
        return SendToMailbox();

    // The pointer outlives this call, through the advertisement and the request. That works
    // because OnCreated passes static members of AdBuff; a temporary would dangle.
    currentBuff = &buff;
    SetButtonsInteractable(false);
    PopupWaitPanel::instance->SetOn();
    // The popup may be destroyed while the advertisement plays, hence the check of self.
    if (!isFree)
        return RewardAdManager::instance->ShowRewardAd([self = Ref(this)](bool earned) {
            if (self)
                self->AdRewardResultCallback(earned);
        });
    // The hint that the first time is free appears while the main quest is still before
    // main_getBuff4.
    if (User::instance->GetMainQuestCurrentIdx() < QuestCsvData::dict.at(buffQuest)->typeIdx)
        AlertUI::instance->ShowAlert(LC("각 버프별 최초 1회는 광고가 재생되지 않습니다."), 3,
                                     Color{0, 1, 0, 1},
                                     AudioClips::Instance->hotTimeBuffStartSound);
    // The free way goes through the same callback, so it meets the same checks as a watched
    // advertisement.
    AdRewardResultCallback(true);
}

// Nothing is pending meanwhile, so the notice may be closed in any way.
void PopupBuffs::SendToMailbox() {
    PopupSimpleConfirm::instance->SetTitleAndDesc(
        LC("알림"), LC("우편함에 수령하지 않은 상품이 있습니다."), true, [this] {
            SetOff();
            GotoUtil::Instance->Goto_MailFrame();
        });
}

void PopupBuffs::AdRewardResultCallback(bool result) {
    // An earned result counts while a buff is being asked for, the wait panel is still up and no
    // request is running. Anything else is told as a failure.
    if (result && currentBuff && !PopupWaitPanel::instance->IsHidden() && !rewardHttpWait)
        return Request(*currentBuff);
    Rest(0);
    AlertUI::Show("광고 보기에 실패하였습니다.");
}

void PopupBuffs::Request(const AdBuff& buff) {
    rewardHttpWait = true;
    // Without an advertisement between them, a double tap would ask for the same buff twice.
    float buttonDelay = IsLearning() ? .5f : 0;
    // A refusal is an answer of the server with a reason to show, a failure is an error without
    // such an answer; they are logged differently.
    ServerRequest request{.action = "/getBuff",
                          .body = Json::Object({{"type", buff.name}}),
                          .settle = [&buff](const Json&) { OnGranted(buff); }};
    request.refused = [&buff](const Json& reply) { OnRefused(buff, reply); };
    request.failed = [&buff](const std::string& error) {
        vn::traceError(error);
        HttpNetworkManager::instance->ReqInfoUserLog(
            {.eventName = "게임오류", .type = buff.label, .cause = "예외", .detail = error});
    };
    // The delay was fixed before sending, because OnGranted may complete the quest that IsLearning
    // looks at. Clearing the flag here covers every way the request can end.
    request.Send().Finally(this, [this, buttonDelay] {
        rewardHttpWait = false;
        Rest(buttonDelay);
    });
}

void PopupBuffs::Rest(float buttonDelay) {
    currentBuff = nullptr;
    PopupWaitPanel::instance->SetOff();
    if (buttonDelay <= 0)
        return SetButtonsInteractable(true);
    // Runs on real time, so a slowed or paused game doesn't keep the buttons off. The popup may be
    // gone by then.
    vn::delayCallIgnoreTimeScale(buttonDelay, [self = Ref(this)] {
        if (self)
            self->SetButtonsInteractable(true);
    });
}
