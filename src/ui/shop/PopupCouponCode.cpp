/*
 * Takes a coupon code, sends it and closes once the request is over, provided the field still
 * holds that code. The confirm button follows the field and works only while there is text in it.
 * The code under way is remembered, so the same one is not sent twice at once.
 */
#include "ui/shop/PopupCouponCode.h"

#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(PopupCouponCode)

void PopupCouponCode::OnCreated() {
    couponCodeInputField->eventValueChanged.Add(this, &PopupCouponCode::OnValueChangeInputField);
    couponCodeInputField->eventValidate.Add(this, StringUtil::OnValidateInputChar);
}

void PopupCouponCode::OnFirstRun() {
    BaseFrame::OnFirstRun();
    RefreshButtonConfirm();
}

void PopupCouponCode::OnEnabled() {
    BaseFrame::OnEnabled();
    RefreshButtonConfirm();
}

void PopupCouponCode::OnDisabled() {
    // Silently, so the change handler does not run while the popup closes; OnEnabled sets the
    // button right at the next opening.
    if (couponCodeInputField)
        couponCodeInputField->SetTextSilently("");
    BaseFrame::OnDisabled();
}

void PopupCouponCode::RefreshButtonConfirm() {
    VnWidgetExtension::SetInteractableExt(buttonConfirm, !couponCodeInputField->Text().empty());
}

void PopupCouponCode::OnValueChangeInputField(const std::string& value) {
    couponCodeInputField->SetText(StringUtil::StripEmoji(value, true));
    // After the stripping, so that the button is judged by the text that is left.
    RefreshButtonConfirm();
}

void PopupCouponCode::OnClickConfirm() {
    const std::string code = couponCodeInputField->Text();
    // The second tap of a double click.
    if (code == askedCode)
        return;
    askedCode = code;
    ServerRequest request{.action = "/rewardCouponCode",
                          .body = Json::Object({{"couponCode", code}}),
                          .failed = ServerRequest::Tells("쿠폰 코드 보상 실패.", "")};
    request.show = [](const Json&) {
        PopupSimpleConfirm::instance->SetTitleAndDesc(
            LC("쿠폰 코드"), LC("쿠폰 코드 보상 지급이 완료 되었습니다.\n우편함을 확인하세요."));
    };
    request.Send(this).Finally(this, [this, code] {
        // If a second code was sent meanwhile, the end of the first must not lift the second one's
        // guard.
        if (askedCode == code)
            askedCode.clear();
        // Who has begun to type the next one goes on.
        if (couponCodeInputField->Text() == code)
            SetOff();
    });
}
