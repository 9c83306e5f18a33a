/*
 * Sells products without payment and keeps each order in a file until the game confirms it.
 * Initialize has to come first, because it sets the listener that the other steps call. A purchase
 * goes from the page to Pay, which writes the order down, and on to Report, which hands it to the
 * listener. ConfirmPendingPurchase takes the order out of the file again, called by Report at once
 * or by the game later.
 */
#include "services/local/LocalStore.h"

#include "data/text/LocalizeManager.h"
#include "services/Platform.h"
#include "services/Secrets.h"
#include "services/local/LocalPrice.h"
#include "services/local/ServiceFile.h"
#include "services/local/SystemPage.h"

namespace {
constexpr const char* ordersFile = "open-orders.json";

Json::List OpenOrders() {
    Json orders = ServiceFile::Read(ordersFile);
    return orders.IsArray() ? orders.Items() : Json::List();
}

// The order's number makes each receipt one of its own, so that the server counts it once.
std::string NewReceipt(const std::string& productId) {
    // The id appears twice in the receipt: as TransactionID and inside the payload, which is
    // itself JSON kept as text.
    std::string orderId = "local-" + Secrets::Draw(24);
    Json payload = Json::Object({{"orderId", orderId}, {"productId", productId}});
    return Json::Object({{"Store", LocalStore::storeName},
                         {"TransactionID", orderId},
                         {"Payload", payload.Text()}})
        .Text();
}
}  // namespace

void LocalStore::Initialize(StoreListener& newListener, std::vector<ProductDefinition> catalogue) {
    listener = &newListener;
    // Orders that are still open are not reported in this case; they stay in the file for a later
    // start.
    if (catalogue.empty())
        return listener->OnInitializeFailed(InitializationFailureReason::NoProductsAvailable);
    // A second call builds the list anew instead of doubling it.
    products.clear();
    for (const ProductDefinition& offered : catalogue) {
        LocalPrice price(offered.listPrice, Platform::country);
        products.push_back({.id = offered.id,
                            .storeSpecificId = offered.id,
                            .type = offered.type,
                            .availableToPurchase = true,
                            .localizedTitle = offered.title,
                            .localizedPriceString = price.text,
                            .isoCurrencyCode = price.currency,
                            .localizedPrice = price.amount,
                            .receipt = {}});
    }
    // The listener gets the store before any order left from an earlier run reaches it.
    listener->OnInitialized(*this);
    // The loop runs over a list read beforehand, so Report may rewrite the file meanwhile.
    for (const Json& order : OpenOrders()) {
        // The file holds only the product id and the receipt, so title and price are empty in a
        // purchase reported this way.
        StoreProduct purchase;
        purchase.id = purchase.storeSpecificId = order["productId"].AsText();
        purchase.receipt = order["receipt"].AsText();
        Report(purchase);
    }
}

void LocalStore::InitiatePurchase(const StoreProduct& product) {
    // The page answers later, so its callback holds a copy of the product and not the caller's
    // reference.
    SystemPage::Show({LocalizeManager::GetString("시험용 상점"),
                      "<size=125%><color=#FFD979>" + product.localizedTitle + "  " +
                          product.localizedPriceString + "</color></size>\n" +
                          LocalizeManager::GetString(
                              "이 상점은 돈을 받지 않습니다.\n결제 정보도 묻지 않습니다."),
                      {LocalizeManager::GetString("무료로 구입")}},
                     [this, product](int choice) {
                         if (choice == SystemPage::closed)
                             listener->OnPurchaseFailed(product,
                                                        PurchaseFailureReason::UserCancelled);
                         else
                             Pay(product);
                     });
}

void LocalStore::Pay(StoreProduct product) {
    product.receipt = NewReceipt(product.id);
    Json orders = OpenOrders();
    orders.Add(Json::Object({{"productId", product.id}, {"receipt", product.receipt}}));
    // Were the game told first and then ended, the order would be lost. An order that can't be
    // written therefore fails, as no later start could report it.
    if (ServiceFile::Write(ordersFile, orders))
        Report(product);
    else
        listener->OnPurchaseFailed(
            product, PurchaseFailureDescription{product.id, PurchaseFailureReason::Unknown,
                                                "the order could not be kept"});
}

void LocalStore::Report(const StoreProduct& purchase) {
    // Any other result leaves the order in the file until the game confirms it by itself.
    if (listener->ProcessPurchase(purchase) == PurchaseProcessingResult::Complete)
        ConfirmPendingPurchase(purchase);
}

void LocalStore::ConfirmPendingPurchase(const StoreProduct& purchase) {
    Json::List orders = OpenOrders();
    // One product can have several open orders, so the receipt decides and not the product id.
    // Confirming the same receipt twice removes nothing more.
    std::erase_if(orders,
                  [&](const Json& order) { return order["receipt"].AsText() == purchase.receipt; });
    ServiceFile::Write(ordersFile, orders);
}
