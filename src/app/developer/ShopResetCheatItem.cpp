/*
 * Asks the server for a reset on a click and brings the local user into line with the reply.
 * OnCreated finds the button on the same object and connects it before hiding the object, so it is
 * ready whenever something else shows it.
 */
#include "app/developer/ShopResetCheatItem.h"

#include "core/io/FJson.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"
#include "ui/framework/ServerRequest.h"

REGISTER_COMPONENT(ShopResetCheatItem)

namespace {
// A time that the reply leaves out keeps its present value, while the products are reset in either
// case.
void Reset(const Json& reply) {
    auto date = [&](const char* name) {
        return FJson::Deserialize<DateTimeOffset>(reply[name].Text());
    };
    if (reply.Has("lastRewardAdTime"))
        User::instance->SetLastRewardAdTime(date("lastRewardAdTime"));
    if (reply.Has("lastGoldAdTime"))
        User::instance->SetLastGoldAdTime(date("lastGoldAdTime"));
    User::instance->ResetProducts();
}
}  // namespace

void ShopResetCheatItem::OnCreated() {
    button = GetComponent<Button>();
    button->eventClick.Add(this, &ShopResetCheatItem::OnClickButton);
    object->SetActive(false);
}

void ShopResetCheatItem::OnClickButton() {
    // The request switches the button through `allow`, and Reset runs on the reply, not at the
    // click.
    ServerRequest{.action = "/resetProducts",
                  .allow = [this](bool value) { button->interactable = value; },
                  .show = Reset,
                  .failed = ServerRequest::Tells("")}
        .Send(this);
}
