/*
 * Checks the popup in which teams are put together for battles and adventures. Clicking a hero
 * puts it in or takes it out, captions tell where a hero is engaged, and confirming hands the team
 * to a listener or stores it in the record. The popup keeps its state within a test, so later
 * picks build on earlier ones.
 */
#include "app/heroes/HeroGround.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/heroes/PopupOrganizeTeam.h"

namespace {
constexpr const char* list = "Heroes/View/Content";
using Team = UserInfo::Team;

class TeamPopup : public HeroGround {
protected:
    // The board becomes the root for lookups, so the tests name widgets by paths below it.
    TeamPopup() { canvas = Popup().object->Find("Board"); }

    static PopupOrganizeTeam& Popup() { return *PopupOrganizeTeam::instance; }
    void Pick(std::initializer_list<const char*> ids) {
        for (const char* id : ids)
            ButtonOf(list, id).button->Click();
        Run(0.4);
    }
    std::string Caption(const char* id) {
        const Label& label = *ButtonOf(list, id).textCoverInfo;
        return label.object->ActiveInHierarchy() ? label.text : "";
    }
};
}  // namespace

TEST_F(TeamPopup, ABattleTeamKeepsItsPlacesAndNeedsSomebody) {
    Team handed;
    Popup().eventChangeTeam.Add(&Popup(), [&](const Team& ids) { handed = ids; });
    Popup().SetType("arcade", 3);
    Run(0.4);
    Click("ButtonConfirm");
    EXPECT_EQ(Toast(), "최소 1명의 Brannic를 선택해야 합니다.");
    EXPECT_NE(TextAt("Side/Need").find("#ff2a2a"), std::string::npos);

    // The first five fill the team and GuardR finds no place. Emptying the second place and
    // clicking MonkR again leaves two gaps; GuardR takes the first, and the fourth place stays
    // empty instead of closing up.
    Pick({"MageR", "ArcherR", "TideR", "MonkR", "BardR", "GuardR"});
    EXPECT_EQ(Caption("MageR"), "");
    Click("Team/Places/Place2/Hero");
    Pick({"MonkR", "GuardR"});
    EXPECT_NE(TextAt("Side/Need").find("#acff2a"), std::string::npos);
    Team team{"MageR", "GuardR", "TideR", "", "BardR"};
    EXPECT_TRUE(
        TextAt("Side/Mine").ends_with(NumberHelper::GetNumString(Player().GetTempTeamPower(team))));
    Click("ButtonConfirm");
    EXPECT_EQ(handed, team);
}

TEST_F(TeamPopup, CaptionsTellWhoLeavesAnAdventure) {
    Popup().SetType("chapter", 10300);
    Pick({"MageR"});
    EXPECT_EQ(Caption("MageR"), "<color=#ff2a2a>탐험 1</color>");
    EXPECT_EQ(Caption("WitchR"), "<color=#ABF32A>탐험 1</color>");
    EXPECT_EQ(Caption("ArcherR"), "");

    Popup().SetAdventure(1);
    // WitchR leaves, ArcherR is refused because the chapter has it, and TideR takes the place
    // WitchR left.
    Pick({"WitchR", "ArcherR", "TideR"});
    EXPECT_EQ(Toast(), "챕터에 출전중인 Brannic는 선택할 수 없습니다.");
    EXPECT_EQ(Caption("ArcherR"), "챕터");
    EXPECT_EQ(Caption("MageR"), "<color=#3fc6f7>탐험 1</color>");
    EXPECT_EQ(Caption("WitchR"), "<color=#ff2a2a>탐험 1</color>");
    Click("ButtonAdventure");
    EXPECT_EQ(*Record().GetAdventure(1), (Team{"MageR", "TideR", "", "", ""}));

    Popup().SetAdventure(1);
    // Clicking both members again empties the team, and an empty team is stored as none at all.
    Pick({"MageR", "TideR"});
    Click("ButtonAdventure");
    EXPECT_EQ(Record().GetAdventure(1), nullptr);
}

TEST_F(TeamPopup, AChaptersAdventureIsStoredWhereItWasReadFrom) {
    Popup().SetAdventure(1);
    Popup().SetAdventureDep(*ChapterCsvData::chapterNumDict.at(10200));
    // The popup now works on chapter 10200, so adventure 1 must keep MageR.
    Pick({"TideR"});
    Click("ButtonAdventure");
    EXPECT_EQ(Record().GetAdventure(1)->at(0), "MageR");
    ASSERT_TRUE(Record().GetAdventure(10200));
    EXPECT_EQ(Record().GetAdventure(10200)->at(0), "TideR");
}
