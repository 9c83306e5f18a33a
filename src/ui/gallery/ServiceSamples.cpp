/*
 * Tries out a purchase, a rewarded advertisement and a reload of the game scene from three
 * buttons. The purchase takes the longest way: the store calls back with a receipt, Redeem sends
 * it to the server, and the reply decides how the pending purchase is confirmed and what the label
 * says.
 */
#include "ui/gallery/ServiceSamples.h"

#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/ServerRequest.h"
#include "ui/launch/LoadingUICanvas.h"
#include "ui/store/RewardAdManager.h"
#include "ui/store/StorePurchaseManager.h"

REGISTER_COMPONENT(ServiceSamples)

void ServiceSamples::OnCreated() {
    // The store may answer after this component is gone, so the callback holds a Ref and tests it;
    // without the component, nothing is redeemed.
    auto redeem = [self = Ref(this)](const std::string& productId, const std::string& rawreceipt,
                                     auto&&...) {
        if (self)
            self->Redeem(productId, rawreceipt);
    };
    StorePurchaseManager::instance->ProcessReservedPending();

    buttonBuy->eventClick.Add(this, [redeem, text = textResult] {
        StorePurchaseManager::instance->BuyProduct("dia_1", redeem,
                                                   [text] { text->text = "not bought"; });
    });
    buttonAd->eventClick.Add(this, [text = textResult] {
        RewardAdManager::instance->ShowRewardAd(
            [text](bool earned) { text->text = earned ? "reward earned" : "no reward"; });
    });
    buttonReload->eventClick.Add(this, [this] {
        HttpNetworkManager::instance->StopGame(true, true);
        Instantiate(*overlayPref);
        LoadingUICanvas::Instance->StartLoadingUI("GameScene");
    });
}

void ServiceSamples::Redeem(const std::string& productId, const std::string& rawreceipt) {
    auto confirm = [=, this](bool redeemed, const std::string& result) {
        StorePurchaseManager::instance->ConfirmPendingPurchase(productId, redeemed);
        textResult->text = result;
    };
    ServerRequest request{
        .action = "/buyProduct",
        .body = Json::Object({{"productId", productId}, {"rawreceipt", rawreceipt}})};
    // Captures just the product, so granting it does not depend on this component, unlike the two
    // callbacks below, which write to the label.
    request.settle = [productId](const Json&) { User::instance->PurchaseProduct(productId); };
    request.show = [=](const Json&) { confirm(true, "bought"); };
    request.refused = [=](const Json& reply) {
        std::string reason = GetFieldString(reply, "failReason");
        // A receipt that was used before counts as redeemed although the request was refused. Any
        // other reason confirms the purchase as not redeemed.
        confirm(reason == "alreadyUsed", reason);
    };
    request.Send(this);
}
