#pragma once

#include "core/io/Json.h"
#include "engine/ui/InputField.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/ServerRequest.h"

// A popup of the account with one button that asks the server, and perhaps a field to type into.
class AccountRequestFrame : public BaseFrame {
    COMPONENT(AccountRequestFrame, BaseFrame, inputField)

    Ref<InputField> inputField;  // takes neither tags nor emoji

    void OnCreated() override;

protected:
    // `button` and the frame's own are off until the answer. A refusal or an error is shown here.
    void Ask(Button* button, const std::string& action, Json body, ServerRequest::OnReply show);
    virtual void ShowError(const std::string& error);
    virtual void OnTyped() {}
};
