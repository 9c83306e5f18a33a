#pragma once

#include "services/StoreService.h"

// A store that takes no money, and says so. An order is on the disk before the game hears of it,
// and is reported at every start until the game confirms it.
class LocalStore : public StoreService {
public:
    static constexpr const char* storeName = "LocalStore";

    void InitializeServices(const std::string&) override {}
    void Initialize(StoreListener& listener, std::vector<ProductDefinition> catalogue) override;
    const std::vector<StoreProduct>& Products() const override { return products; }
    void InitiatePurchase(const StoreProduct& product) override;
    void ConfirmPendingPurchase(const StoreProduct& purchase) override;
    void RestoreTransactions(std::function<void(bool)> done) override { done(true); }

private:
    void Pay(StoreProduct product);
    void Report(const StoreProduct& purchase);

    StoreListener* listener = nullptr;
    std::vector<StoreProduct> products;
};
