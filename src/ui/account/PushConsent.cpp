/*
 * Builds the texts for a change of push consent, the time stamp for the server and the dated
 * receipt for the player, and locks or frees the night switch.
 */
#include "ui/account/PushConsent.h"

#include "engine/platform/DeviceClock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "ui/account/AccountMessages.h"
#include "ui/framework/LocalizeString.h"

std::string PushConsent::TimeStamp() {
    return DateTimeOffset::Now().ToString("yyyy-MM-dd HH:mm:ss");
}

// `withNight` is looked at first, whatever `agreed` says, so it may be true only for a refusal.
std::string PushConsent::AdMessage(bool agreed, bool withNight) {
    return "[" + LC("Wyrmcrest") + "]" +
           (withNight ? LC("광고성 및 야간 푸시 알림 수신 거부\n처리되었습니다.")
            : agreed  ? LC("광고성 푸시 알림 수신 동의\n처리되었습니다.")
                      : LC("광고성 푸시 알림 수신 거부\n처리되었습니다."));
}

void PushConsent::ShowReceipt(const std::string& message) {
    AccountMessages::Notice(toStringLC(DeviceClock::Now()) + "\n" + message);
}

void PushConsent::AllowNight(Toggle& night, Label& label, bool allowed) {
    night.interactable = allowed;
    label.color.a = allowed ? 1 : .3f;
}
