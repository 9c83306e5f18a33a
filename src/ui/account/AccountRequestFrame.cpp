#include "ui/account/AccountRequestFrame.h"

#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "net/HttpNetworkManager.h"
#include "ui/account/AccountMessages.h"

REGISTER_COMPONENT(AccountRequestFrame)

void AccountRequestFrame::OnCreated() {
    RefreshSetup();
    if (!inputField)
        return;
    inputField->eventValidate.Add(this, StringUtil::OnValidateInputChar);
    inputField->eventValueChanged.Add(this, [this](const std::string& text) {
        inputField->SetText(StringUtil::StripEmoji(text, true));
        OnTyped();
    });
}

void AccountRequestFrame::Ask(Button* button, const std::string& action, Json body,
                              std::function<void(const Json&)> accepted) {
    auto allow = [this, button](bool value) {
        SetButtonsInteractable(value);
        VnWidgetExtension::SetInteractableExt(button, value);
    };
    allow(false);
    HttpNetworkManager::instance->ReqInfo(action, std::move(body), true)
        .Then(this,
              [=](const Json& reply) {
                  allow(true);
                  if (AccountMessages::Accepted(reply))
                      accepted(reply);
              })
        .Catch(this, [=, this](const std::string& error) {
            allow(true);
            ShowError(error);
        });
}

void AccountRequestFrame::ShowError(const std::string& error) {
    AccountMessages::UnknownError(error);
}
