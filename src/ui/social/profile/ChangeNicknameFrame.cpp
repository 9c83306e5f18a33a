/*
 * Takes a new nickname from the input field, checks it here, sends it to the server and writes the
 * accepted name into the player's record. Control runs from the button, or from submitting the
 * field while the change is free, into ChangeName, whose request ends in OnChanged or OnRefused.
 * The price is worked out from nickChangeCount at each use, so the labels and the payment both
 * follow that counter. With type First the button starts disabled, and OnChanged and OnRefused
 * also report to the guide.
 */
#include "ui/social/profile/ChangeNicknameFrame.h"

#include "core/log/Trace.h"
#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "data/rules/AccountRules.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "services/Analytics.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/guide/GuideManager.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(ChangeNicknameFrame)

static int Price() { return AccountRules::RenamePrice(User::instance->userInfo->nickChangeCount); }

void ChangeNicknameFrame::OnCreated() {
    buttonChangeName->eventClick.Add(this, &ChangeNicknameFrame::ChangeName);
    inputFieldNickname->eventValidate.Add(this, StringUtil::OnValidateInputChar);
    inputFieldNickname->eventValueChanged.Add(this, &ChangeNicknameFrame::OnValueChangeInputField);
    // A later change costs gems, so that one wants the button.
    inputFieldNickname->eventSubmit.Add(this, [this](const std::string&) {
        if (Price() == 0 && buttonChangeName->interactable)
            buttonChangeName->Click();
    });
}

void ChangeNicknameFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    inputFieldNickname->SetTextSilently("");
    RefreshInfo();
}

void ChangeNicknameFrame::RefreshInfo() {
    textNickname->text = StringUtil::StripTags(User::instance->userInfo->userNickName);
    textFree->SetActive(Price() == 0);
    textDia->SetActive(Price() != 0);
    if (type == Type::First)
        VnWidgetExtension::SetInteractableExt(buttonChangeName, false);
}

void ChangeNicknameFrame::OnValueChangeInputField(const std::string& text) {
    inputFieldNickname->SetText(StringUtil::StripEmoji(text, true));
    // SetButtonsInteractable(false) turns off the field together with the button. Without this
    // check a text change arriving in that state would turn the button on again.
    if (type == Type::First && inputFieldNickname->interactable)
        VnWidgetExtension::SetInteractableExt(buttonChangeName, true);
}

void ChangeNicknameFrame::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    inputFieldNickname->interactable = value;
    VnWidgetExtension::SetInteractableExt(buttonChangeName, value);
}

void ChangeNicknameFrame::ChangeName() {
    const UserInfo& record = *User::instance->userInfo;
    const std::string& name = inputFieldNickname->Text();
    // The pledge comes before the checks of the name, so a player with too few gems and an empty
    // field is told about the gems.
    auto pledge = Pledge::Take("allDia", Price());
    if (!pledge)
        return AlertUI::Show("보석이 부족합니다.");
    if (name.empty() || name == record.userNickName) {
        AlertUI::Show(name.empty() ? "이름을 입력해주세요." : "다른 이름을 입력하세요.");
        return OnRefused();
    }
    ServerRequest request{.action = "/changeNick",
                          .body = Json::Object({{"newNickName", name}}),
                          .pledge = pledge,
                          .allow = [this](bool value) { SetButtonsInteractable(value); }};
    // The price is captured now because the counter it depends on goes up inside settle: with a
    // count of 0, asking Price() after the increment would give the price for a count of 1.
    request.settle = [price = Price()](const Json& reply) {
        User& user = *User::instance;
        ++user.userInfo->nickChangeCount;
        user.SetNickname(GetFieldString(reply, "newNickName"), price);
        user.AddQuestCount(QuestMission::changeNick, 1);
    };
    request.show = [this](const Json&) { OnChanged(); };
    request.refused = [this](const Json& reply) {
        ServerRequest::TellReason(reply);
        OnRefused();
    };
    request.failed = [this](const std::string& error) {
        OnRefused();
        AlertUI::instance->ShowAlert("qd unknown error: " + error);
        vn::traceError("qd unknown error: " + error);
    };
    request.Send(this);
}

void ChangeNicknameFrame::OnChanged() {
    RefreshInfo();
    SetOff();
    SocialWidgets::GoodNews(LC("이름을 변경하였습니다."));
    if (type != Type::First)
        return;
    if (GuideManager::instance)
        GuideManager::instance->OnNameChosen();
    Attribution::TrackEvent("p3fs9a");
}

// Reached alike from an unusable name, a refusal by the server and a failed request. On a first
// choice the button stays off until the text changes, which OnValueChangeInputField notices.
void ChangeNicknameFrame::OnRefused() {
    if (type != Type::First)
        return;
    VnWidgetExtension::SetInteractableExt(buttonChangeName, false);
    if (GuideManager::instance)
        GuideManager::instance->OnNameRefused();
}
