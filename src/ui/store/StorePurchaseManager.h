#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/scene/Component.h"
#include "services/StoreService.h"

// Sells what costs money, one purchase at a time. A purchase stays open at the store until the
// server has granted it, so that one which a crash interrupts comes back at the next start.
class StorePurchaseManager : public Component, public StoreListener {
    COMPONENT(StorePurchaseManager, Component)

    using Action = std::function<void()>;
    using OnPurchaseSuccessDelegate =
        std::function<void(const std::string& productId, const std::string& rawreceipt,
                           const std::string& transactionID, int count,
                           Action _successCallbackForNonCash, Action _finalCallback)>;
    struct Pending {
        std::string productId, rawreceipt, transactionID;
    };

    static inline Ref<StorePurchaseManager> instance;
    // Has the server grant a purchase that nobody waits for, and confirms it; the shop sets it.
    static inline OnPurchaseSuccessDelegate reservedPurchaseHandler;

    // `failCallback` runs at once when the purchase can't begin.
    void BuyProduct(const std::string& productId, OnPurchaseSuccessDelegate successCallback,
                    Action failCallback);
    // The server has answered: true closes the purchase, false leaves it for the next start.
    void ConfirmPendingPurchase(const std::string& productId, bool result);
    // From now on, purchases of earlier runs are handed to the shop.
    void ProcessReservedPending();
    // The account has logged out. What the server has not granted yet waits for its return, and
    // keeps no other account from buying.
    void KeepFor(const std::string& userId);
    bool IsInitialized() const { return m_StoreController != nullptr; }

    std::string GetLocalizedPriceString(const std::string& productId,
                                        const std::string& defaultPrice = "") const;
    std::pair<double, std::string> GetPriceAndCurrencyCode(const std::string& productId) const;

    void OnInitialized(StoreService& controller) override;
    void OnInitializeFailed(InitializationFailureReason error) override;
    void OnInitializeFailed(InitializationFailureReason error, const std::string& message) override;
    PurchaseProcessingResult ProcessPurchase(const StoreProduct& purchase) override;
    void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) override;
    void OnPurchaseFailed(const StoreProduct& product,
                          const PurchaseFailureDescription& description) override;

    void OnCreated() override;
    void OnFrame() override;

    // --- no caller in the game yet
    void RestorePurchases();

private:
    Routine StartStore();
    Routine HandlePurchase(StoreProduct purchase);
    const StoreProduct* FindPurchasable(const std::string& productId) const;
    void EndPurchase();
    void Fail(const std::string& line);
    static void TellOfDelay();
    void HandOverAgain();
    void TakeUpKept();
    static void HandOver(const std::vector<Pending>& purchases);

    StoreService* m_StoreController = nullptr;
    bool m_PurchaseInProgress = false;
    std::map<std::string, std::string> productDict;
    std::map<std::string, std::pair<double, std::string>> productDictPriceAndCurrency;
    float remainPurchaceTime = 0;
    OnPurchaseSuccessDelegate successCallback;
    Action failCallback;
    std::vector<Pending> reservedPendingList;
    bool bProcessReservedPending = false;
    bool wasPlaying = false;
    // Purchases that wait for the server, in the order in which it will answer.
    std::map<std::string, std::deque<StoreProduct>> eventArgsDict;
    std::vector<StoreProduct> keptForOthers;
};
