#include "app/network/NetworkGround.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/shop/PopupTreasureBox.h"
#include "ui/shop/ShopItem.h"

class ShopRefusals : public NetworkGround {
protected:
    ShopRefusals() : NetworkGround("shopper") {}

    void Answer(const char* action, const char* reply) {
        server.Script(action, {Json::Parse(reply)});
    }
    ShopItem& Card(const std::string& path) {
        return Get<ShopItem>(("FrameGroup/ShopFrame/Content/" + path).c_str());
    }
};

TEST_F(ShopRefusals, ARefusedPurchaseCostsNothingAndCanBeTriedAgain) {
    const char* confirm = "Popups/PopupShopConfirm/Board/ButtonConfirm";
    Card("Normal/List/View/Content/normal_arcadeTicket").OnClickBuy();
    int keys = Record().arcadeTicket;
    Answer("/buyProduct", R"({"success": false, "failReason": "closed today"})");
    Confirm(confirm);
    Run(0.2);
    EXPECT_EQ(Toast(), "closed today");
    EXPECT_EQ(Record().dia, 1000);
    EXPECT_EQ(Record().arcadeTicket, keys);

    Answer("/buyProduct", R"({"success": true})");
    Confirm(confirm);
    Run(0.6);
    EXPECT_EQ(Record().dia, 900);
    EXPECT_EQ(Record().arcadeTicket, keys + 1);
    EXPECT_FALSE(IsOpen("Popups/PopupShopConfirm"));
}

TEST_F(ShopRefusals, PaidGemsAloneBuyOneUnit) {
    Record().dia = 0;
    Card("Normal/List/View/Content/normal_arcadeTicket").OnClickBuy();
    PopupShopConfirm& picker = *PopupShopConfirm::instance;
    picker.sliderCount->Set(.9f);
    EXPECT_EQ(picker.count, 1);
}

TEST_F(ShopRefusals, ASetOpensProductByProductAndWhatMoneyBoughtGoes) {
    ShopItem& first = Card("Package/List/View/Content/package_growth1");
    ShopItem& second = Card("Package/List/View/Content/package_growth2");
    EXPECT_TRUE(first.object->ActiveSelf());
    EXPECT_FALSE(second.object->ActiveSelf());
    Player().PurchaseProduct("package_growth1");
    EXPECT_FALSE(first.object->ActiveSelf());
    EXPECT_TRUE(second.object->ActiveSelf());

    Card("Package/List/View/Content/package_growth4").OnClickBuy();
    EXPECT_EQ(Toast(), "전투력이 부족합니다.");
}

TEST_F(ShopRefusals, BoxesStayShutWhenTheServerSaysNo) {
    Get<PopupTreasureBox>("Popups/PopupTreasureBox")
        .SetItemAndPrice(*EquipmentCsvData::dict.at("treasureBox_38"), 3, nullptr);
    Answer("/checkUpdate", R"({"success": false})");
    Confirm("Popups/PopupTreasureBox/Board/ButtonConfirm");
    Run(0.6);
    EXPECT_EQ(Player().GetNonEquipableEquipmentCount("treasureBox_38"), 3);
    EXPECT_EQ(Record().dia, 1000);
    EXPECT_TRUE(Get<Button>("Popups/PopupTreasureBox/Board/ButtonConfirm").interactable);
}
