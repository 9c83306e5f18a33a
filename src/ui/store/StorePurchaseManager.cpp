/*
 * Sells the shop table's cash products through the platform's store and passes paid purchases on
 * for delivery. BuyProduct starts a purchase; the store answers through ProcessPurchase, and
 * HandlePurchase queues it in eventArgsDict and tells the buyer's callback, or reserves it for the
 * handler. ConfirmPendingPurchase then takes it off the queue. As long as the queue holds
 * anything, no new purchase can start. KeepFor sets queued purchases aside for an account, and the
 * start of a game takes them up again.
 */
#include "ui/store/StorePurchaseManager.h"

#include <algorithm>
#include <utility>

#include "core/io/Json.h"
#include "core/log/Trace.h"
#include "data/tables/ShopCsvData.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "player/User.h"
#include "services/Platform.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/store/StoreReceipt.h"

REGISTER_COMPONENT(StorePurchaseManager)

namespace {
// Real seconds that a purchase may go unanswered before it stops blocking others and the player is
// told of a delay.
constexpr float purchaseSeconds = 70;
constexpr const char* tag = "|-IAP-|";
constexpr const char* keepersKey = "__paidBy__";  // stays when an account logs out

std::vector<ProductDefinition> Catalogue() {
    std::vector<ProductDefinition> catalogue;
    // Offers only rows that are priced in cash and have a sale of 1 or more. Both stores know a
    // product by the same id as the table.
    for (const auto& [id, row] : ShopCsvData::dict)
        if (row->priceType == ShopCsvData::PriceType::cash && row->sale >= 1)
            catalogue.push_back({id,
                                 ProductType::Consumable,
                                 {{"AppleAppStore", id}, {"GooglePlay", id}},
                                 row->name,
                                 row->intPrices.empty() ? 0 : row->intPrices.front()});
    return catalogue;
}

// The accounts for which purchases are kept, by transaction.
Json Keepers() {
    // Missing or unreadable text counts as no record at all, and gives an empty object.
    Json keepers;
    Json::TryParse(Preferences::GetString(keepersKey), keepers);
    return keepers.IsObject() ? keepers : Json::Object();
}

bool IsKeptForAnother(const StoreReceipt& receipt) {
    std::string keeper = GetFieldString(Keepers(), receipt.transactionID);
    // A transaction without a recorded keeper is free for whichever account is playing.
    return !keeper.empty() && keeper != Preferences::GetString("__userId__");
}
}  // namespace

void StorePurchaseManager::OnCreated() {
    if (instance)
        return object->Destroy();
    instance = this;
    Scenes::Keep(*object);
    StartRoutine(StartStore());
}

Routine StorePurchaseManager::StartStore() {
    // A game scene that was opened directly is still loading its tables.
    if (ShopCsvData::dict.empty())
        co_await Until([] { return !ShopCsvData::dict.empty(); });
    // A failure here is only logged; the store is started all the same.
    try {
        Platform::store->InitializeServices("production");
        vn::traceInfo(tag, "The online services are initialised.");
    } catch (const std::exception& error) {
        vn::traceWarn(tag, "The online services failed to initialise:", error.what());
    }
    Platform::store->Initialize(*this, Catalogue());
}

void StorePurchaseManager::OnInitialized(StoreService& controller) {
    vn::traceInfo(tag, "OnInitialized: PASS");
    m_StoreController = &controller;
    // Emptied first, so that products the store no longer lists don't keep an old price.
    productDict.clear();
    productDictPriceAndCurrency.clear();
    for (const StoreProduct& product : controller.Products())
        if (product.type == ProductType::Consumable) {
            productDict[product.id] = product.localizedPriceString;
            productDictPriceAndCurrency[product.id] = {product.localizedPrice,
                                                       product.isoCurrencyCode};
        }
}

void StorePurchaseManager::OnInitializeFailed(InitializationFailureReason error) {
    vn::traceWarn(tag, "OnInitializeFailed InitializationFailureReason:" + EnumName(error));
}

void StorePurchaseManager::OnInitializeFailed(InitializationFailureReason error,
                                              const std::string& message) {
    vn::traceWarn(tag, "OnInitializeFailed InitializationFailureReason:" + EnumName(error),
                  "message: " + message);
}

// Gives null if the product isn't listed, can't be bought now, or the store throws; BuyProduct
// treats the three alike.
const StoreProduct* StorePurchaseManager::FindPurchasable(const std::string& productId) const {
    try {
        for (const StoreProduct& product : m_StoreController->Products())
            if (product.id == productId && product.availableToPurchase)
                return &product;
    } catch (const std::exception& error) {
        vn::traceWarn(tag, error.what());
    }
    return nullptr;
}

void StorePurchaseManager::BuyProduct(const std::string& productId,
                                      OnPurchaseSuccessDelegate success, Action fail) {
    // The store's list is searched only if no purchase is running, none awaits confirmation and
    // the store is ready. Otherwise the attempt fails at once, and the callbacks of an earlier
    // purchase stay as they were.
    bool free = !m_PurchaseInProgress && eventArgsDict.empty() && IsInitialized();
    const StoreProduct* listed = free ? FindPurchasable(productId) : nullptr;
    if (!listed) {
        if (fail)
            fail();
        return;
    }
    successCallback = std::move(success);
    failCallback = std::move(fail);
    remainPurchaceTime = purchaseSeconds;
    m_PurchaseInProgress = true;
    // The language may have changed since the store learnt the product's name.
    StoreProduct product = *listed;
    if (auto row = ShopCsvData::dict.Find(productId))
        product.localizedTitle = (*row)->name;
    m_StoreController->InitiatePurchase(product);
}

// The questions of a game end with it. Those about a purchase are asked again in the next one, or
// the goods would wait for the next start of the program, and the store with them.
void StorePurchaseManager::HandOverAgain() {
    // Collected first and handed over afterwards, because the handler may lead to
    // ConfirmPendingPurchase, which changes the dictionary this loop walks through.
    std::vector<Pending> askAgain;
    for (const auto& [productId, purchases] : eventArgsDict) {
        // Purchases still in reservedPendingList will be handed over from there, and they are
        // taken to be the newest. With three queued and one reserved, the first two are asked
        // about again. Adding on the left, not subtracting on the right, keeps the unsigned size
        // from wrapping below zero.
        auto notAskedYet = std::ranges::count(reservedPendingList, productId, &Pending::productId);
        for (size_t i = 0; i + size_t(notAskedYet) < purchases.size(); ++i) {
            StoreReceipt receipt = StoreReceipt::Read(purchases[i].receipt);
            askAgain.push_back({productId, receipt.rawreceipt, receipt.transactionID});
        }
    }
    if (reservedPurchaseHandler)
        HandOver(askAgain);
}

// Moves the queued purchases out of eventArgsDict and records which account each transaction
// belongs to. The emptied queue lets the next account buy, and the saved record outlasts this run.
void StorePurchaseManager::KeepFor(const std::string& userId) {
    if (eventArgsDict.empty())
        return;
    Json keepers = Keepers();
    for (const auto& [productId, purchases] : std::exchange(eventArgsDict, {}))
        for (const StoreProduct& purchase : purchases) {
            keepers.Set(StoreReceipt::Read(purchase.receipt).transactionID, userId);
            keptForOthers.push_back(purchase);
        }
    // These entries speak of the same purchases, and would otherwise be handed to the next
    // account.
    reservedPendingList.clear();
    Preferences::SetString(keepersKey, keepers.Text());
    Preferences::Save();
}

void StorePurchaseManager::TakeUpKept() {
    // The list is emptied before the loop because HandlePurchase puts a purchase back if it still
    // belongs to another account.
    for (const StoreProduct& purchase : std::exchange(keptForOthers, {}))
        StartRoutine(HandlePurchase(purchase));
}

void StorePurchaseManager::OnFrame() {
    bool playing = User::instance && User::instance->started;
    // True only in the frame in which play begins. HandOverAgain goes first: a purchase that
    // TakeUpKept has just queued could otherwise be asked about twice.
    if (std::exchange(wasPlaying, playing) != playing && playing) {
        HandOverAgain();
        TakeUpKept();
    }
    // A remaining time of 0 means that no clock runs, either because the store has answered or
    // because the time ran out.
    if (!m_PurchaseInProgress || remainPurchaceTime <= 0)
        return;
    remainPurchaceTime -= Clock::RealDelta();
    if (remainPurchaceTime > 0)
        return;
    // Frees the way for another attempt. The callbacks stay, so a purchase that arrives late can
    // still reach its buyer.
    m_PurchaseInProgress = false;
    remainPurchaceTime = 0;
    TellOfDelay();
}

void StorePurchaseManager::TellOfDelay() {
    if (PopupWaitPanel::instance)
        PopupWaitPanel::instance->SetOff();
    if (PopupSimpleConfirm::instance)
        PopupSimpleConfirm::instance->SetTitleAndDesc(
            LC("안내"), LC("상품 구입을 실패하였거나, 지연되고 있습니다.\n결제가 되었다면 게임을 "
                           "재실행하시기 바랍니다."));
}

PurchaseProcessingResult StorePurchaseManager::ProcessPurchase(const StoreProduct& purchase) {
    // Stops the clock, since the store has answered.
    remainPurchaceTime = 0;
    StartRoutine(HandlePurchase(purchase));
    // Pending keeps the transaction open at the store until ConfirmPendingPurchase closes it, so
    // the goods can be granted first.
    return PurchaseProcessingResult::Pending;
}

// Takes the purchase by value, because the routine goes on after the caller's reference may have
// ended.
Routine StorePurchaseManager::HandlePurchase(StoreProduct purchase) {
    const StoreReceipt receipt = StoreReceipt::Read(purchase.receipt);
    if (!ShopCsvData::dict.contains(purchase.id)) {
        if (failCallback)
            failCallback();
    } else if (receipt.IsPaymentPending()) {
        // An unpaid purchase isn't queued, so it doesn't block the next one. The player is told
        // only if the wait panel is showing.
        if (PopupWaitPanel::instance && !PopupWaitPanel::instance->IsHidden())
            TellOfDelay();
    } else if (IsKeptForAnother(receipt)) {
        // Set aside outside eventArgsDict, so another account's purchase doesn't stop this one
        // from buying.
        keptForOthers.push_back(purchase);
    } else {
        // Queued before the callback runs, because ConfirmPendingPurchase looks for it here and
        // may be called from within.
        eventArgsDict[purchase.id].push_back(purchase);
        if (successCallback)
            successCallback(purchase.id, receipt.rawreceipt, receipt.transactionID, 0, {}, {});
        else
            reservedPendingList.push_back({purchase.id, receipt.rawreceipt, receipt.transactionID});
        co_await NextFrame();
    }
    EndPurchase();
}

void StorePurchaseManager::EndPurchase() {
    m_PurchaseInProgress = false;
    // Until the first call of ProcessReservedPending, reserved purchases stay in their list; from
    // then on, the end of each purchase hands them over.
    if (bProcessReservedPending)
        ProcessReservedPending();
}

void StorePurchaseManager::OnPurchaseFailed(const StoreProduct& product,
                                            PurchaseFailureReason reason) {
    Fail(Format("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}",
                product.storeSpecificId, EnumName(reason)));
}

void StorePurchaseManager::OnPurchaseFailed(const StoreProduct& product,
                                            const PurchaseFailureDescription& description) {
    Fail(
        Format("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureDescription: prodductId: "
               "{1}, reason: {2}, message: {3}",
               product.storeSpecificId, description.productId, EnumName(description.reason),
               description.message));
}

void StorePurchaseManager::Fail(const std::string& line) {
    // The clock needs no reset, as OnFrame ignores it while no purchase is in progress.
    m_PurchaseInProgress = false;
    vn::traceWarn(tag, line);
    if (failCallback)
        failCallback();
}

// Settles the oldest queued purchase of the product, so answers must come in the order of the
// purchases. A false result takes it off the queue but leaves it open at the store.
void StorePurchaseManager::ConfirmPendingPurchase(const std::string& productId, bool result) {
    auto waiting = eventArgsDict.find(productId);
    if (waiting == eventArgsDict.end())
        return;
    if (result)
        m_StoreController->ConfirmPendingPurchase(waiting->second.front());
    waiting->second.pop_front();
    // An empty entry must go, since BuyProduct and KeepFor judge by whether the whole dictionary
    // is empty.
    if (waiting->second.empty())
        eventArgsDict.erase(waiting);
}

// Both callers make sure that the handler is set.
void StorePurchaseManager::HandOver(const std::vector<Pending>& purchases) {
    for (const Pending& purchase : purchases)
        reservedPurchaseHandler(purchase.productId, purchase.rawreceipt, purchase.transactionID, 0,
                                {}, {});
}

void StorePurchaseManager::ProcessReservedPending() {
    bProcessReservedPending = true;
    // Without a handler the list is kept for later. It is emptied before the handler runs, so a
    // nested call can't hand over the same purchase twice.
    if (reservedPurchaseHandler)
        HandOver(std::exchange(reservedPendingList, {}));
}

void StorePurchaseManager::RestorePurchases() {
    if (IsInitialized() && Platform::IsApple())
        m_StoreController->RestoreTransactions([](bool) {});
}

std::string StorePurchaseManager::GetLocalizedPriceString(const std::string& productId,
                                                          const std::string&) const {
    auto listed = productDict.find(productId);
    // Shown as the price until the store has listed the product.
    return listed == productDict.end() ? "buy" : listed->second;
}

std::pair<double, std::string> StorePurchaseManager::GetPriceAndCurrencyCode(
    const std::string& productId) const {
    auto listed = productDictPriceAndCurrency.find(productId);
    // A product the store hasn't listed gives a price of 0, which callers can tell from a real
    // one.
    if (listed == productDictPriceAndCurrency.end())
        return {0, "KRW"};
    return listed->second;
}
