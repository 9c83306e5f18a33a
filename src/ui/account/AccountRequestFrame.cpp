/*
 * Serves as the base of the account popups: it filters what is typed and sends requests to the
 * server. A derived frame calls Ask with its button and a function for the reply, and can replace
 * ShowError and OnTyped.
 */
#include "ui/account/AccountRequestFrame.h"

#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "ui/account/AccountMessages.h"

REGISTER_COMPONENT(AccountRequestFrame)

void AccountRequestFrame::OnCreated() {
    RefreshSetup();
    // The field is optional, and frames without one have nothing more to set up.
    if (!inputField)
        return;
    inputField->eventValidate.Add(this, StringUtil::OnValidateInputChar);
    inputField->eventValueChanged.Add(this, [this](const std::string& text) {
        // The field is stripped before OnTyped runs, so a frame that reads it there finds no
        // emoji.
        inputField->SetText(StringUtil::StripEmoji(text, true));
        OnTyped();
    });
}

void AccountRequestFrame::Ask(Button* button, const std::string& action, Json body,
                              ServerRequest::OnReply show) {
    ServerRequest{.action = action,
                  .body = std::move(body),
                  .allow =
                      [this, button](bool value) {
                          SetButtonsInteractable(value);
                          VnWidgetExtension::SetInteractableExt(button, value);
                      },
                  .show = std::move(show),
                  .failed = [this](const std::string& error) { ShowError(error); }}
        .Send(this);
}

void AccountRequestFrame::ShowError(const std::string& error) {
    AccountMessages::UnknownError(error);
}
