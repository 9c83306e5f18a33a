#include "ui/gallery/ServiceSamples.h"

#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/launch/LoadingUICanvas.h"
#include "ui/store/RewardAdManager.h"
#include "ui/store/StorePurchaseManager.h"

REGISTER_COMPONENT(ServiceSamples)

void ServiceSamples::OnCreated() {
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
    HttpNetworkManager::instance
        ->ReqInfo("/buyProduct",
                  Json::Object({{"productId", productId}, {"rawreceipt", rawreceipt}}))
        .ThenAlways([productId](const Json& reply) {
            if (GetFieldBool(reply, "success"))
                User::instance->PurchaseProduct(productId);
        })
        .Then(this, [=, this](const Json& reply) {
            std::string refusal = GetFieldString(reply, "failReason");
            StorePurchaseManager::instance->ConfirmPendingPurchase(
                productId, refusal.empty() || refusal == "alreadyUsed");
            textResult->text = refusal.empty() ? "bought" : refusal;
        });
}
