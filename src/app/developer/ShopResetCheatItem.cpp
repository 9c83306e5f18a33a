#include "app/developer/ShopResetCheatItem.h"

#include "core/io/FJson.h"
#include "core/log/Trace.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"

REGISTER_COMPONENT(ShopResetCheatItem)

namespace {
void OnReply(const Json& reply) {
    if (!AccountMessages::Accepted(reply))
        return;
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
    button->interactable = false;
    HttpNetworkManager::instance->ReqInfo("/resetProducts", {}, true)
        .Then(this, OnReply)
        .Catch(this,
               [](const std::string& error) {
                   vn::traceError(error);
                   AccountMessages::Toast(error);
               })
        .Finally(this, [this] { button->interactable = true; });
}
