/*
 * Shows the registered address and sends a new one to the server. Empty input and the address
 * already registered are turned away before any request is made.
 */
#include "ui/account/EmailFrame.h"

#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(EmailFrame)

void EmailFrame::OnCreated() {
    AccountRequestFrame::OnCreated();
    buttonInput->eventClick.Add(this, &EmailFrame::OnClickLoad);
}

void EmailFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    const std::string& email = User::instance->userInfo->email;
    textEmail->text = email.empty() ? LC("미등록") : email;
}

void EmailFrame::OnClickLoad() {
    const std::string address = inputField->Text();
    if (address.empty())
        return AlertUI::Show("이메일을 정확하게 입력해주세요.");
    if (address == User::instance->userInfo->email)
        return AlertUI::Show("이미 등록된 이메일입니다.");
    Ask(buttonInput, "/registEmail", Json::Object({{"mailAddress", address}}),
        [this, address](const Json&) {
            // Changed only after the server's reply, and to the address that was sent, whatever
            // the field holds by then.
            textEmail->text = User::instance->userInfo->email = address;
        });
}
