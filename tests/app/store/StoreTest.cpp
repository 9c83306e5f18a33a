/*
 * Tests how StorePurchaseManager keeps a paid purchase until the server has granted it. Buy opens
 * the system page, Choose(0) pays and Choose(SystemPage::closed) gives up. The receipt of a paid
 * purchase reaches Handler; ConfirmPendingPurchase settles it with true, and with false it is kept
 * for a later start. Start restarts the game on the same data folder, and ProcessReservedPending
 * hands over what is still open.
 */
#include <gmock/gmock.h>

#include "core/io/Json.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "grounds/GameGround.h"
#include "player/User.h"
#include "services/local/SystemPage.h"
#include "ui/account/Logout.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/store/StorePurchaseManager.h"
#include "ui/store/StoreReceipt.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
class Purchases : public GameGround {
protected:
    Purchases() { Start(); }
    // The handler captures this fixture, so the static member must not keep it afterwards.
    // usualHandler was saved by its initializer, before the constructor body called Start.
    ~Purchases() override { StorePurchaseManager::reservedPurchaseHandler = usualHandler; }

    // A new run on the same data folder, in which no screen has asked for purchases yet.
    void Start() {
        Loop::Restart();
        Clock::SetFactor("test", 0);
        // Cleared before Open, so a receipt delivered during the opening can't reach the old
        // handler and fill the list unnoticed.
        StorePurchaseManager::reservedPurchaseHandler = {};
        receipts.clear();
        Open();
        StorePurchaseManager::reservedPurchaseHandler = Handler();
    }
    StorePurchaseManager::OnPurchaseSuccessDelegate Handler() {
        return [this](const std::string&, const std::string& receipt, auto&&...) {
            receipts.push_back(receipt);
        };
    }
    void Buy(const char* id = "dia_1") {
        Store().BuyProduct(id, Handler(), [this] { ++failures; });
    }
    void Choose(int choice) {
        Scenes::FindComponent<SystemPage>()->Close(choice);
        Run(.1);
    }
    static StorePurchaseManager& Store() { return *StorePurchaseManager::instance; }

    DataFolder folder{""};
    StorePurchaseManager::OnPurchaseSuccessDelegate usualHandler =
        StorePurchaseManager::reservedPurchaseHandler;
    std::vector<std::string> receipts;
    int failures = 0;
};

// The purchase is JSON text inside the payload, which is itself JSON text inside the receipt, so a
// reader has to parse three times.
std::string GoogleReceipt(int state) {
    Json purchase = Json::Object({{"purchaseState", state}});
    return Json::Object({{"Store", "GooglePlay"},
                         {"TransactionID", "GPA.1"},
                         {"Payload", Json::Object({{"json", purchase.Text()}}).Text()}})
        .Text();
}
}  // namespace

TEST_F(Purchases, ComeBackAtEveryStartUntilTheServerHasGrantedThem) {
    Buy();
    Choose(0);
    const std::string first = receipts.at(0);
    // With false the purchase stays stored, yet the next one may begin.
    Store().ConfirmPendingPurchase("dia_1", false);
    Buy();
    Choose(0);
    const std::string second = receipts.at(1);
    EXPECT_NE(first, second);

    Start();
    EXPECT_TRUE(receipts.empty());
    Store().ProcessReservedPending();
    EXPECT_THAT(receipts, ElementsAre(first, second));
    // Both receipts are for dia_1, and this settles the older one; the second is still handed over
    // after the next start.
    Store().ConfirmPendingPurchase("dia_1", true);

    Start();
    Store().ProcessReservedPending();
    EXPECT_THAT(receipts, ElementsAre(second));
}

// A reply that can't be read leads back to the title, and nobody asks the server any more.
TEST_F(Purchases, AreHandedOverAgainWhenTheNextGameStarts) {
    Buy();
    Choose(0);
    ASSERT_EQ(receipts.size(), 1u);
    // Each value gets its own Run, so that the end of one game and the start of the next are both
    // seen.
    for (bool plays : {false, true}) {
        Player().started = plays;
        Run(.1);
    }
    EXPECT_THAT(receipts, ElementsAre(receipts[0], receipts[0]));
    Store().ConfirmPendingPurchase("dia_1", true);
    Buy();
    EXPECT_TRUE(SystemPage::IsOpen());
}

// After a crash, and before any game: the next account neither gets them nor is kept from buying.
TEST_F(Purchases, WaitForTheirAccountThatLogsOutAtTheTitle) {
    auto play = [](const char* userId) {
        // The id has to be set before started becomes true, as the receipts are handed out by
        // account.
        Preferences::SetString("__userId__", userId);
        Player().started = false;
        Run(.1);
        Player().started = true;
        Run(.1);
        Store().ProcessReservedPending();
    };
    Buy();
    Choose(0);
    const std::string paid = receipts.at(0);
    Start();
    Player().started = false;
    Run(.1);
    // Set before the logout, since the receipt is later handed over to the player with this id.
    Preferences::SetString("__userId__", "payer");
    Logout::LogoutGuestOrAccount(false);
    PopupConfirm::instance->OnClickConfirm();

    play("next");
    EXPECT_TRUE(receipts.empty());
    Buy("dia_2");
    EXPECT_TRUE(SystemPage::IsOpen());
    Choose(SystemPage::closed);
    Start();
    play("next");
    EXPECT_TRUE(receipts.empty());
    play("payer");
    EXPECT_THAT(receipts, ElementsAre(paid));
    Store().ConfirmPendingPurchase("dia_1", true);
    Start();
    play("payer");
    EXPECT_TRUE(receipts.empty());
}

TEST_F(Purchases, AreMadeOneAtATime) {
    Buy("dia_ad");  // costs no money
    EXPECT_EQ(failures, 1);
    Buy();
    Buy("dia_2");  // while the store asks
    EXPECT_EQ(failures, 2);
    // Closing the page fails the dia_1 purchase, the third failure after dia_ad and the refused
    // dia_2.
    Choose(SystemPage::closed);
    EXPECT_EQ(failures, 3);

    Buy();
    Choose(0);
    Buy("dia_2");  // while the server is asked
    EXPECT_EQ(failures, 4);
    EXPECT_FALSE(SystemPage::IsOpen());
    Store().ConfirmPendingPurchase("dia_1", true);
    Buy("dia_2");
    EXPECT_TRUE(SystemPage::IsOpen());
}

TEST_F(Purchases, OneThatTakesTooLongFreesTheScreenAndStillArrives) {
    PopupWaitPanel::instance->SetOn();
    Buy();
    Run(69);
    EXPECT_FALSE(PopupWaitPanel::instance->IsHidden());
    // The limit lies between 69 and 71 seconds. It ends the wait, not the purchase, which still
    // delivers its receipt without a failure.
    Run(2);
    EXPECT_TRUE(PopupWaitPanel::instance->IsHidden());
    EXPECT_THAT(PopupSimpleConfirm::instance->textDesc->text, HasSubstr("지연되고"));
    Choose(0);
    EXPECT_EQ(receipts.size(), 1u);
    EXPECT_EQ(failures, 0);
}

TEST_F(Purchases, OneThatIsNotPaidYetIsNotGranted) {
    Store().ProcessReservedPending();
    PopupWaitPanel::instance->SetOn();
    StoreProduct purchase;
    purchase.id = "dia_1";
    purchase.receipt = GoogleReceipt(4);
    Store().ProcessPurchase(purchase);
    Run(.1);
    EXPECT_TRUE(receipts.empty());
    EXPECT_TRUE(PopupWaitPanel::instance->IsHidden());
    purchase.receipt = GoogleReceipt(0);
    Store().ProcessPurchase(purchase);
    Run(.1);
    // No Buy came before, so the receipt goes to the reserved handler, which gets the innermost
    // JSON without the store's wrapping.
    EXPECT_THAT(receipts, ElementsAre(R"({"purchaseState":0})"));
}

TEST_F(Purchases, PricesAreTheStores) {
    EXPECT_EQ(Store().GetLocalizedPriceString("dia_2"), "₩5,900");
    EXPECT_EQ(Store().GetLocalizedPriceString("dia_ad", "free"), "buy");
    EXPECT_EQ(Store().GetPriceAndCurrencyCode("dia_2").first, 5900);
    EXPECT_EQ(StoreReceipt::Read(R"({"Store":"AppleAppStore","Payload":"MIIT"})").rawreceipt,
              R"({"rawreceipt":"MIIT"})");
    // A receipt that can't be parsed gives an empty text.
    EXPECT_EQ(StoreReceipt::Read("{cut").rawreceipt, "");
}
