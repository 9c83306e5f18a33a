/*
 * Drives the hero screen: sorting and choosing heroes, buying levels and stars, and rolling
 * abilities through the server. Actions go in as taps, holds or changes to the player's data, and
 * results are read from labels, dots and the record. The ability tests script /checkUpdate before
 * they press the button, and a late answer lets them change the hero or the purse while a roll is
 * under way. Tests that buy levels without choosing a hero rely on ArcherR being the one the
 * screen opens with.
 */
#include <algorithm>

#include "app/heroes/HeroGround.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/SkillUser.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/SkillSimpleItem.h"
#include "ui/navigation/GotoUtil.h"

namespace {
constexpr const char* list = "List/Heroes/View/Content";

class HeroScreen : public HeroGround {
protected:
    HeroScreen() { Enter("FrameGroup/HunterFrame"); }

    static CharacterPanel& Panel() { return *CharacterPanel::instance; }
    void Choose(const char* id) {
        ButtonOf(list, id).button->Click();
        Run(0.04);
    }
    // Collects all marked buttons, so a mark left on the hero chosen before shows up as a second
    // id.
    std::vector<std::string> Marked() {
        std::vector<std::string> ids;
        for (CharacterButton* button : ButtonsIn(list))
            if (button->imageSelected->ActiveSelf())
                ids.push_back(button->attributeContainer->UniqueId());
        return ids;
    }
    // The answer has to be scripted before the press. With a late one the roll is still open when
    // this returns, and ends after server.Release().
    void Roll(ScriptedServer::Answer answer) {
        server.Script("/checkUpdate", std::move(answer));
        Click("Pages/TabButtons/Ability");
        Click("Pages/Ability/ButtonModify");
        Run(0.1);
    }
};

// Each hero is reduced to the first letter of the id, so the ids of one call should begin with
// different letters. A label, when given, receives the name of the order.
std::string Sorted(std::vector<const char*> ids, int type, int order, Label* label = nullptr) {
    CharacterPanel::Heroes heroes;
    for (const char* id : ids)
        heroes.emplace_back(User::instance->GetAttrByUniqueId(id));
    CharacterPanel::SortCharacter(heroes, type, order, label);
    std::string initials;
    for (const AttributeContainer* hero : heroes)
        initials += hero->UniqueId().front();
    return initials;
}
}  // namespace

TEST_F(HeroScreen, EveryOrderKeepsEqualHeroesInTheirPlacesOrTurnsThemRound) {
    // Mage and Lancer are of water and out of the team; all but the priest deal damage.
    const std::vector ids{"MageR", "PriestR", "LancerR", "ArcherR"};
    struct Case {
        int type;
        const char *forward, *backward;
    };
    // In the first five rows backward is the exact mirror of forward, as APML and LMPA, so equal
    // heroes are turned round too; a stable sort with just its comparison flipped would leave them
    // as they were. Type 6 keeps the order of ids, MPLA, both ways.
    for (Case c : {Case{0, "APML", "LMPA"},
                   {2, "LMPA", "APML"},
                   {3, "APLM", "MLPA"},
                   {4, "MLAP", "PALM"},
                   {5, "PLAM", "MALP"},
                   {6, "MPLA", "MPLA"}}) {
        EXPECT_EQ(Sorted(ids, c.type, 1), c.forward) << c.type;
        EXPECT_EQ(Sorted(ids, c.type, -1), c.backward) << c.type;
    }
    EXPECT_EQ(Sorted({"WarriorR", "CarpenterR"}, 1, 1), "CW");
    Sorted(ids, -1, 1, Panel().textSort);
    EXPECT_EQ(Panel().textSort->text, "출전");
}

TEST_F(HeroScreen, TheChoiceFollowsItsHeroThroughANewOrderAndLetsGoOfTheOneBefore) {
    Choose("WarriorR");
    Panel().OnChangeSort(int(CharacterPanel::SortType::Rank));
    Run(0.04);
    EXPECT_EQ(Marked(), std::vector<std::string>{"WarriorR"});
    // Grade 9 at the front shows that the list really was put in a new order while the mark stayed
    // with WarriorR.
    EXPECT_EQ(ButtonsIn(list).front()->attributeContainer->Grade(), 9);

    Choose("MageR");
    // The panel must stop listening to the hero it leaves; otherwise a level gained by WarriorR
    // would refresh a page that shows MageR.
    EXPECT_FALSE(
        Hero("WarriorR").eventChangeLevel.Has(&Panel(), &CharacterPanel::RefreshCharaterInfo));
    Hero("MageR").AddLevel(1);
    Run(0.04);
    EXPECT_TRUE(TextAt("Details/Title/Name").ends_with("오린 <size=80%>Lv.</size>28"));
}

TEST_F(HeroScreen, TheWideListComesBackExactly) {
    Rect narrow = At("List").rect->WorldBox(), stage = At("Stage").rect->WorldBox();
    Click("List/ButtonExpand");
    EXPECT_EQ(At("List").rect->WorldBox().width, narrow.width + 450);
    EXPECT_EQ(At("Stage").rect->WorldBox().x, stage.x + 492);
    Click("List/ButtonExpand");
    EXPECT_EQ(At("List").rect->WorldBox(), narrow);
    EXPECT_EQ(At("Stage").rect->WorldBox(), stage);
}

TEST_F(HeroScreen, OpensOnTheGearWhateverPageWasLeft) {
    Click("Pages/TabButtons/Ability");
    EXPECT_FALSE(IsOpen("Pages/Equipment"));
    GotoUtil::Instance->CloseAllframes();
    Run(0.4);
    GotoUtil::Instance->Goto_HunterFrame();
    Run(0.4);
    EXPECT_TRUE(IsOpen("Pages/Equipment"));
    EXPECT_FALSE(IsOpen("Pages/Ability"));
}

TEST_F(HeroScreen, ALevelCostsWhatItsButtonSaysToTheLastCoin) {
    AttributeContainer& hero = Hero("ArcherR");
    int64_t price = hero.characterInfo->GetNeedExp();
    EXPECT_EQ(TextAt("Details/ButtonLevelUp2/Price/Count"),
              NumberHelper::GetNumString(double(price)));
    SetGold(price - 1);
    EXPECT_FALSE(IsOpen("Details/ButtonLevelUp2/Dot"));
    Click("Details/ButtonLevelUp2");
    EXPECT_EQ(Toast(), "돈이 부족합니다.");

    SetGold(price);
    EXPECT_TRUE(IsOpen("Details/ButtonLevelUp2/Dot"));
    std::string power = TextAt("Details/Title/Power");
    // The hold is long enough for several levels, but the gold pays for one: 38 becomes 39 and the
    // purse ends at 0, not below.
    HoldFor("Details/ButtonLevelUp2", 1.5);
    EXPECT_EQ(hero.Level(), 39);
    EXPECT_EQ(Record().gold, 0);
    EXPECT_NE(TextAt("Details/Title/Power"), power);
}

TEST_F(HeroScreen, AHeldButtonStopsAtEveryTenthLevelAndAtTheCap) {
    HoldFor("Details/ButtonLevelUp2", 2);
    EXPECT_EQ(Hero("ArcherR").Level(), 40);
    HoldFor("Details/ButtonLevelUp", 2);
    EXPECT_EQ(Hero("ArcherR").Level(), Player().GetMaxLevel());
    EXPECT_TRUE(Toast().starts_with("더 이상 레벨을"));
    EXPECT_FALSE(IsOpen("Details/ButtonLevelUp/Dot"));

    // The two limits behave differently. At the player's present cap the button still answers with
    // a toast; at MaxHunterLevel it shows MAX and cannot be pressed.
    Hero("ArcherR").SetLevel(GameConst::MaxHunterLevel);
    Run(0.04);
    EXPECT_EQ(TextAt("Details/ButtonLevelUp/Price/Count"), "MAX");
    EXPECT_FALSE(Get<Button>("Details/ButtonLevelUp").interactable);
}

TEST_F(HeroScreen, AHeldButtonGivesUpOnceItIsRefused) {
    SetGold(0);
    // HoldFor would let go too early: the finger has to stay down while the toasts are read.
    // Repeated presses would bring the toast back, so an empty one after four more seconds shows
    // that the button gave up.
    Hold(At("Details/ButtonLevelUp2").rect->WorldBox().Center(), true);
    Run(1);
    EXPECT_EQ(Toast(), "돈이 부족합니다.");
    Run(4);
    EXPECT_EQ(Toast(), "");
}

TEST_F(HeroScreen, AfterTheLastStarFragmentsBecomeDarkMatter) {
    Choose("LancerR");
    EXPECT_EQ(TextAt("Details/ButtonStar/Price/Count"), "37/2,400");
    Get<Button>("Details/ButtonStar").Click();
    EXPECT_EQ(Hero("LancerR").Grade(), 8);

    // The 37 fragments become 2437; the star takes 2400, and the 37 left over are exchanged one
    // for one.
    Player().PickEquipment(*EquipmentCsvData::dict.at("LancerR"), 2400);
    Run(0.04);
    Click("Details/ButtonStar");
    EXPECT_EQ(Hero("LancerR").Grade(), 9);
    EXPECT_FALSE(IsOpen("Details/ButtonStar"));

    int before = Record().darkMatter;
    EXPECT_FALSE(Get<Button>("Details/ButtonExchange").pale);
    Click("Details/ButtonExchange");
    // Nothing is left for this second press, so it must not add to the 37.
    Get<Button>("Details/ButtonExchange").Click();
    EXPECT_EQ(Record().darkMatter, before + 37);
    EXPECT_EQ(Player().GetNonEquipableEquipmentCount("LancerR"), 0);
    EXPECT_TRUE(Scenes::Find("/MasterCanvas/Popups/PopupReward"));
}

TEST_F(HeroScreen, TheEffectOfAStarLastsFourSecondsFromTheLastOne) {
    Player().PickEquipment(*EquipmentCsvData::dict.at("WarriorR"), 17);
    Choose("WarriorR");
    Click("Details/ButtonStar");
    // After the second wait six seconds have passed since the first star but three since the
    // second, so the effect is still on. Another 1.2 make 4.2, past its end.
    Run(3);
    Click("Details/ButtonStar");
    Run(3);
    EXPECT_EQ(Hero("WarriorR").Grade(), 3);
    EXPECT_TRUE(IsOpen("Stage/StarEffect"));
    Run(1.2);
    EXPECT_FALSE(IsOpen("Stage/StarEffect"));
}

TEST_F(HeroScreen, TheDoorTellsOfAnyHeroWhoCanGrowAlsoWhileTheScreenIsClosed) {
    Panel().GetComponent<BaseFrame>()->SetOff();
    Run(0.4);
    auto dot = [this] { return Get<NoticeChild>("List").IsNotice(); };
    auto pick = [](const char* id, int count) {
        Player().PickEquipment(*EquipmentCsvData::dict.at(id), count);
    };
    // The ways to grow are taken away one after another, a negative count removing fragments,
    // until the dot goes out. Then MinerR brings back first a level, then a star.
    SetGold(0);
    Player().AddLong("ingot", -Record().ingot);
    pick("ArcherR", -242);
    pick("GunnerR", -20);
    EXPECT_TRUE(dot());  // a piece of armour can break through
    Player().AddInt("extraction", -Record().extraction);
    EXPECT_FALSE(dot());

    Player().PickCharacter(*CharacterCsvData::dict.at("MinerR"), 1);
    SetGold(Hero("MinerR").characterInfo->GetNeedExp());
    EXPECT_TRUE(dot());
    SetGold(0);
    EXPECT_FALSE(dot());
    pick("MinerR", 100);
    EXPECT_TRUE(dot());
}

TEST_F(HeroScreen, EveryHeroFillsEveryPageAndSkillsShowTheStarsOfTheStage) {
    for (const char* id : {"DragoonR", "LanternR", "TinkerR", "MinerR"})
        Player().PickCharacter(*CharacterCsvData::dict.at(id), 1);
    Click("Pages/TabButtons/Stats");
    // The entries are fetched once and filled again for each hero, so their number must match the
    // skills of each. A '{' left in a description would be a placeholder without its value.
    auto entries = At("Pages/Stats").GetComponentsInChildren<SkillSimpleItem>();
    ASSERT_EQ(ButtonsIn(list).size(), 32u);
    for (CharacterButton* button : ButtonsIn(list)) {
        button->button->Click();
        const auto& skills = button->attributeContainer->skillUser->skillContainer.skills;
        ASSERT_EQ(entries.size(), skills.size());
        for (size_t slot = 0; slot < skills.size(); ++slot) {
            EXPECT_TRUE(entries[slot]->textSkillName->text.starts_with(skills[slot]->skillName));
            EXPECT_EQ(entries[slot]->textDesc->text.find('{'), std::string::npos);
        }
    }

    Choose("WarriorR");
    Skill& skill = *Hero("WarriorR").skillUser->skillContainer.skills[0];
    skill.ResetRandomLevel();
    skill.AddRandomLevel(2);
    Stage().eventChangeSkillRandomLevel(skill);
    std::string stars;
    // A lit star adds the last character of its sprite's name and a hidden one a dash, so 311---
    // means three lit out of six.
    for (const Image* star : entries[0]->imageStars)
        stars += star->object->ActiveSelf() ? star->sprite->name.back() : '-';
    EXPECT_EQ(stars, "311---");

    Click("Pages/TabButtons/Story");
    EXPECT_TRUE(TextAt("Pages/Story/Tray/Text").starts_with("이름 : <color=#FFB85A>레온"));
}

TEST_F(HeroScreen, ARefusedRollCostsNothing) {
    auto lines = Hero("ArcherR").characterInfo->abilities;
    Roll({Json::Parse(R"({"success": false})")});
    EXPECT_EQ(Record().abilityCoin, 18400);
    EXPECT_TRUE(std::ranges::equal(Hero("ArcherR").characterInfo->abilities, lines));
    EXPECT_TRUE(Get<Button>("Pages/Ability/ButtonModify").interactable);

    server.Take();
    // With the table cut to four rows the roll has to stop before it asks the server, which the
    // empty list of paths shows.
    CharacterUpgradeCsvData::typeListDict[CharacterUpgradeCsvData::Type::ability].resize(4);
    Run(0.3);
    Click("Pages/Ability/ButtonModify");
    EXPECT_NE(TakeError().find("too few ability rows"), std::string::npos);
    EXPECT_EQ(server.TakePaths(), "");
}

TEST_F(HeroScreen, ASlowRollIsPaidOnceAndGoesToTheHeroItWasStartedFor) {
    ServerLink::lockStep = false;
    Choose("WarriorR");
    Roll({.reply = Json::Parse(R"({"success": true})"), .late = true});
    // Pressing again while the answer is out must not count: 18400 falls by 100 once, to 18300.
    // The choice then moves to PriestR, yet the lines belong to WarriorR.
    Click("Pages/Ability/ButtonModify");
    Choose("PriestR");
    server.Release();
    ASSERT_TRUE(RunUntil([&] { return Get<Button>("Pages/Ability/ButtonModify").interactable; }));
    EXPECT_EQ(Record().abilityCoin, 18300);
    EXPECT_EQ(Hero("WarriorR").characterInfo->abilities.size(), 2u);
    EXPECT_TRUE(Hero("PriestR").characterInfo->abilities.empty());
    EXPECT_TRUE(IsOpen("Pages/Ability/Empty"));
}

TEST_F(HeroScreen, CoinsThatAreGoneWhenTheServerAnswersBuyNoRoll) {
    ServerLink::lockStep = false;
    Choose("WarriorR");
    Roll({.reply = Json::Parse(R"({"success": true})"), .late = true});
    // One coin less than a roll costs, set after the request has gone out. The purse has to be
    // checked again when the answer comes.
    Record().abilityCoin = 99;
    server.Release();
    ASSERT_TRUE(RunUntil([&] { return Get<Button>("Pages/Ability/ButtonModify").interactable; }));
    EXPECT_EQ(Record().abilityCoin, 99);
    EXPECT_TRUE(Hero("WarriorR").characterInfo->abilities.empty());
}

TEST_F(HeroScreen, LinesThatAreBeingTypedDoNotStayWithTheNextHero) {
    Choose("WarriorR");
    Roll({Json::Parse(R"({"success": true})")});
    Choose("ArcherR");
    Run(1);
    // The typing for WarriorR may have stopped halfway. The same label has to show the line of
    // ArcherR at full alpha, without keeping the old count of visible characters.
    const Label& line = Get<Label>("Pages/Ability/Lines/Line1/Stat");
    EXPECT_EQ(line.text, "치명타 효과 +27%");
    EXPECT_GE(line.visibleCharacters, 10u);
    EXPECT_EQ(line.GetComponent<CanvasGroup>()->alpha, 1);
}
