#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Enums.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)
ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable)
ENUM(PurchaseFailureReason, PurchasingUnavailable, ProductUnavailable, UserCancelled, Unknown)
enum class PurchaseProcessingResult { Complete, Pending };

// What the game offers in the store.
struct ProductDefinition {
    std::string id;
    ProductType type = ProductType::Consumable;
    std::map<std::string, std::string> storeIds;  // by the name of the store
    // For a store that keeps no list of its own: the name, and the price in won.
    std::string title;
    int listPrice = 0;
};

// A product as the store lists it; with a receipt, one purchase of it.
struct StoreProduct {
    std::string id, storeSpecificId;
    ProductType type = ProductType::Consumable;
    bool availableToPurchase = false;
    std::string localizedTitle, localizedPriceString, isoCurrencyCode;
    double localizedPrice = 0;
    std::string receipt;  // JSON: Store, TransactionID, Payload
};

struct PurchaseFailureDescription {
    std::string productId;
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    std::string message;
};

class StoreService;

// What the store tells the game, on the main thread.
class StoreListener {
public:
    virtual ~StoreListener() = default;
    virtual void OnInitialized(StoreService& controller) = 0;
    virtual void OnInitializeFailed(InitializationFailureReason error) = 0;
    virtual void OnInitializeFailed(InitializationFailureReason error,
                                    const std::string& message) = 0;
    // A pending purchase is reported again at every start until it is confirmed.
    virtual PurchaseProcessingResult ProcessPurchase(const StoreProduct& purchase) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product,
                                  const PurchaseFailureDescription& description) = 0;
};

// Where things are bought for money.
class StoreService {
public:
    virtual ~StoreService() = default;

    // Comes before the store itself; throws when the online services can't be reached.
    virtual void InitializeServices(const std::string& environment) = 0;
    virtual void Initialize(StoreListener& listener, std::vector<ProductDefinition> catalogue) = 0;
    virtual const std::vector<StoreProduct>& Products() const = 0;
    virtual void InitiatePurchase(const StoreProduct& product) = 0;
    virtual void ConfirmPendingPurchase(const StoreProduct& purchase) = 0;
    virtual void RestoreTransactions(std::function<void(bool)> done) = 0;
};
