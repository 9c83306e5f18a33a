/*
 * Turns the game days since the last taken reward into wheel spins and spends them in one go. The
 * press locks the buttons and asks the server, whose reply carries the new reward date; the spins
 * are counted up to that date, not taken from the number on the button. The wheel grants the
 * prizes and saves, and its eventShowedResults unlocks the buttons. Until then busy keeps
 * RefreshUI from enabling the start button.
 */
#include "ui/luck/PopupVillageReward.h"

#include <algorithm>

#include "core/present/VnWidgetExtension.h"
#include "data/text/TimeHelper.h"
#include "player/SavePort.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/widgets/NoticeChild.h"

REGISTER_COMPONENT(PopupVillageReward)

int PopupVillageReward::SpinsBy(DateTimeOffset time) {
    // Game days count, not hours: a reward taken just before the day changes allows a spin just
    // after it. A last date ahead of the time gives 0, and 45 days away give 30.
    DateTimeOffset last = User::instance->userInfo->lastVillageRewardDate;
    return std::clamp((time.GameDay() - last.GameDay()).Days(), 0, 30);
}

int PopupVillageReward::GetRemainCount() { return SpinsBy(User::ServerNow()); }

std::vector<WheelSlot> PopupVillageReward::Slots() {
    using enum RewardType;
    return {{{summonBox11Equipment, 1}, .1f},         {{dia, 100}, .2f},
            {{summonBox34Equipment, 1}, .15f},        {{summonBox34Drone, 1}, .15f},
            {{summonBox34Character, 1}, .15f},        {{summonBox34Character, 1}, .15f},
            {{equipment, 1, "treasureBox_36"}, .05f}, {{equipment, 1, "treasureBox_41"}, .05f}};
}

void PopupVillageReward::OnCreated() {
    wheel->SetSlots(Slots());
    wheel->eventShowedResults.Add(this, [this] { SetButtonsInteractable(true); });
    buttonStart->eventClick.Add(this, &PopupVillageReward::OnClickStart);
    User::instance->eventAttendance.Add(this, &PopupVillageReward::RefreshUI);
    RefreshUI();
}

// What changed while it was closed has not reached the words on its key.
void PopupVillageReward::OnEnabled() {
    BaseFrame::OnEnabled();
    RefreshUI();
}

void PopupVillageReward::OnFrame() {
    DateTimeOffset now = User::ServerNow();
    // A day less the distance from now.GameDay(): 6 hours past it leave 18.
    TimeSpan left = TimeSpan::FromDays(1) - (now - now.GameDay());
    textRemainTime->text =
        Format(LC("남은 시간 {0}"), TimeHelper::GetTimeString(int(left.TotalSeconds())));
    if (shownCount != GetRemainCount())
        RefreshUI();
}

void PopupVillageReward::RefreshUI() {
    shownCount = GetRemainCount();
    textStart->text = Format("{0} ({1})", LC("이용하기"), shownCount);
    GetComponent<NoticeChild>()->SetNotice(shownCount > 0);
    VnWidgetExtension::SetInteractableExt(buttonStart, !busy && shownCount > 0);
}

void PopupVillageReward::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    busy = !value;
    RefreshUI();
}

void PopupVillageReward::OnClickStart() {
    SetButtonsInteractable(false);
    ServerRequest request{.action = "/processVillageReward",
                          .refused = [this](const Json&) { SetButtonsInteractable(true); }};
    request.show = [this](const Json& reply) {
        auto taken = DateTimeOffset::Parse(GetFieldString(reply, "lastVillageRewardDate")).value();
        // A new day may have begun since the press. What the server's date takes is given.
        int count = SpinsBy(taken);
        if (count == 0)
            return SetButtonsInteractable(true);
        // Set before the spin, since Spin saves at its end, and so that the RefreshUI below no
        // longer counts the days just spent.
        User::instance->userInfo->lastVillageRewardDate = taken;
        // Goes with the prizes: until then the server has the old date.
        SavePort::setDateTime("lastVillageRewardDate");
        wheel->Spin(count, "마을 보상");
        RefreshUI();
    };
    request.failed = [this](const std::string& error) {
        SetButtonsInteractable(true);
        ServerRequest::Logs("마을 보상 인터넷 연결 실패.")(error);
    };
    request.Send(this);
}
