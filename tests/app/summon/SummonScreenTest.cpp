#include "app/network/NetworkGround.h"
#include "ui/luck/DicePanel.h"
#include "ui/summon/PopupSummonResult.h"
#include "ui/summon/SummonPanel.h"

class SummonScreen : public NetworkGround {
protected:
    SummonScreen() : NetworkGround("summoner") {}

    SummonPanel& OpenScout() {
        Get<BaseFrame>("FrameGroup/ScoutFrame").SetOn();
        Run(.6);
        return Get<SummonPanel>("FrameGroup/ScoutFrame/Content/Panel");
    }
};

TEST_F(SummonScreen, NothingIsDrawnWhenTheServerRefusesOrTheGemsAreGone) {
    SummonPanel& panel = OpenScout();
    server.Script("/checkUpdate", {Json::Parse(R"({"success":false,"failReason":"no"})")});
    panel.ReqSummon(0);
    Run(.2);
    EXPECT_EQ(Record().dia, 6000);

    panel.ReqSummon(0);
    Record().dia = 0;
    Record().cashDia = 99;
    Run(.2);
    EXPECT_EQ(Toast(), "보석이 부족합니다.");
    EXPECT_EQ(Record().cashDia, 99);
    EXPECT_EQ(Record().summonExpCharacter, 0);
    EXPECT_TRUE(panel.buttonSummon1->interactable);
}

TEST_F(SummonScreen, ABannerThatHasEndedGivesWay) {
    SummonPanel& panel = OpenScout();
    Record().pickUpInfos = {{"ArcherR", "MageR", User::ServerNow() + TimeSpan::FromDays(1.5)}};
    Player().eventAttendance();
    Run(.1);
    Tap("FrameGroup/ScoutFrame/Content/Banners/First");
    EXPECT_EQ(panel.textRemainDay->text, "<color=#00ff00>2</color>일 남음");

    Record().pickUpInfos[0].untilDate = User::ServerNow();
    Player().eventAttendance();
    EXPECT_EQ(panel.currentTabButton->Name(), "Regular");
    EXPECT_FALSE(panel.currentTabButton->pickUpInfo);
}

TEST_F(SummonScreen, AutomaticPullsEndWithAHeroOfTheChosenRank) {
    Record().summonExpCharacter = 1;
    OpenScout().ReqSummon(0);
    Run(1);
    Tap("Popups/PopupSummonResult/Reveal/Skip");
    Run(1);
    Record().ceilingCount = 199;
    Tap("Popups/PopupSummonResult/Frame/Auto/Next");
    Tap("Popups/PopupSummonResult/Frame/Auto/Next");
    Tap("Popups/PopupSummonResult/Frame/Auto/Switch");
    Run(4);
    EXPECT_EQ(Record().dia, 5800);
    EXPECT_TRUE(IsOpen("Popups/PopupSummonResult/Reveal"));
    EXPECT_FALSE(Get<PopupSummonResult>("Popups/PopupSummonResult").toggleAuto->IsOn());
}

TEST_F(SummonScreen, ABatchOfDiceGoesOnAfterItsPageWasHiddenAndEndsWithTheDice) {
    Get<BaseFrame>("FrameGroup/EventFrame").SetOn();
    DicePanel& panel = Get<DicePanel>("FrameGroup/EventFrame/Content/Dice");
    panel.object->SetActive(true);
    panel.OnClickStart(30);
    Run(2);
    panel.object->SetActive(false);
    Run(2);
    Record().dice = 2;
    panel.object->SetActive(true);
    Run(3);
    EXPECT_EQ(Record().dice, 0);
    EXPECT_TRUE(IsOpen("Popups/PopupReward"));
    EXPECT_TRUE(Get<Button>("FrameGroup/EventFrame/Content/ButtonClose").interactable);
}
