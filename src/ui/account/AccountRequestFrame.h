#pragma once

#include <functional>

#include "core/io/Json.h"
#include "engine/ui/InputField.h"
#include "ui/framework/BaseFrame.h"

// A popup of the account with one button that asks the server, and perhaps a field to type into.
class AccountRequestFrame : public BaseFrame {
    COMPONENT(AccountRequestFrame, BaseFrame, inputField)

    Ref<InputField> inputField;  // takes neither tags nor emoji

    void OnCreated() override;

protected:
    // `button` and the frame's own are off until the answer. A refusal or an error is shown here.
    void Ask(Button* button, const std::string& action, Json body,
             std::function<void(const Json&)> accepted);
    virtual void ShowError(const std::string& error);
    virtual void OnTyped() {}
};
