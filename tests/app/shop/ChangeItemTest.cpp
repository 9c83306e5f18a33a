/*
 * Tests the exchange of stardust for treasureBox_37 through its popup, first with too little
 * stardust and then with enough for several boxes.
 */
#include "app/net/NetworkGround.h"
#include "ui/gallery/ScreenGallery.h"
#include "ui/shop/PopupShopConfirm.h"

using ParticleExchange = NetworkGround;

TEST_F(ParticleExchange, TakesItsPriceForEachItemAndRefusesWithTooFew) {
    const char* button = "Popups/PopupChangeItem/Board/Change";
    const EquipmentCsvData& particle = *EquipmentCsvData::dict.at("stardust");
    ScreenGallery::Place("gallery/screens/shop/PopupChangeItem").GetComponent<BaseFrame>()->SetOn();
    Player().PickEquipment(particle, 9);
    Confirm(button);
    EXPECT_EQ(Toast(), "나노 입자A가 부족합니다.");

    Player().PickEquipment(particle, 26);
    Confirm(button);
    ASSERT_TRUE(IsOpen("Popups/PopupShopConfirm"));
    // The 9 kept from the refused try and the 26 make 35. The argument 1 is no count: three boxes
    // go for 10 each, which leaves 5.
    PopupShopConfirm::instance->OnChangeCount(1);
    Confirm("Popups/PopupShopConfirm/Board/ButtonConfirm");
    Run(.6);
    EXPECT_EQ(Player().GetEquipmentInfo(particle)->count, 5);
    EXPECT_EQ(Player().GetEquipmentInfo(*EquipmentCsvData::dict.at("treasureBox_37"))->count, 3);
    EXPECT_TRUE(IsOpen("Popups/PopupReward"));
}
