#pragma once

#include "engine/ui/InputField.h"
#include "ui/framework/BaseFrame.h"

// Sends a coupon's code to the server, which mails what it is good for.
class PopupCouponCode : public BaseFrame {
    COMPONENT(PopupCouponCode, BaseFrame, couponCodeInputField)
    REQUIRED(couponCodeInputField)

    Ref<InputField> couponCodeInputField;

    void RefreshButtonConfirm();
    void OnValueChangeInputField(const std::string& value);
    void OnClickConfirm() override;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::string askedCode;  // whose answer has not come yet
};
