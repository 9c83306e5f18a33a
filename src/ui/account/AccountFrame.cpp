/*
 * Shows the key of the player's account and has the server replace it. The text is read from the
 * user's data each time the frame is enabled, so a new key is stored there as well as shown.
 */
#include "ui/account/AccountFrame.h"

#include "core/log/Trace.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(AccountFrame)

void AccountFrame::OnCreated() {
    AccountRequestFrame::OnCreated();
    buttonGetNewAuthKey->eventClick.Add(this, &AccountFrame::GetNewAuthKey);
}

void AccountFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    const std::string& key = User::instance->userInfo->authKey;
    textAuthKey->text = key.empty() ? LC("미등록") : key;
}

// The old key has ended, so it must not be shown again either.
void AccountFrame::GetNewAuthKey() {
    Ask(buttonGetNewAuthKey, "/getAuthKey", {}, [this](const Json& reply) {
        textAuthKey->text = User::instance->userInfo->authKey = GetFieldString(reply, "authKey");
    });
}

// Replaces the inherited message: the error is shown without a prefix, and logged too.
void AccountFrame::ShowError(const std::string& error) {
    AccountMessages::Toast(error);
    vn::traceError(error);
}
