/*
 * Drives the screens where heroes and their gear grow or are looked up: research, the quick
 * upgrade panel of the battle, the library and the costumes. A test sets the purse or a table row,
 * presses buttons by paths that count from canvas, and compares texts and dots with the player's
 * data. Research and QuickUpgrade point canvas at their screen when they are built, while the
 * library and costume tests do so in their first line.
 */
#include <gmock/gmock.h>

#include <climits>

#include "app/heroes/HeroGround.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/effects/FxUiEnchant.h"
#include "ui/framework/widgets/SafeAreaPanel.h"
#include "ui/gallery/ScreenGallery.h"
#include "ui/heroes/costume/CostumeFrameAdjuster.h"
#include "ui/heroes/library/LibraryCharacterButton.h"
#include "ui/heroes/library/LibraryCharacterFrame.h"
#include "ui/heroes/library/LibraryEquipmentFrame.h"
#include "ui/items/Item.h"

namespace {
using Row = CharacterUpgradeCsvData;

class Research : public HeroGround {
protected:
    Research() { Enter("FrameGroup/ResearchFrame"); }

    void OpenSpecialsOf(const char* id) {
        Click("TabButtons/Special");
        ButtonOf("Special/Heroes", id).button->Click();
        Run(0.04);
    }
    // Returns what the game saves then.
    Json ConfirmReset() {
        Click("Special/Side/ButtonReset");
        Run(0.4);
        // Throws away the requests sent so far, so that the first one taken below is the save that
        // follows the confirmation. With nothing sent, at(0) throws.
        server.Take();
        PopupConfirm::instance->buttonConfirm->Click();
        Run(0.4);
        return server.Take().at(0).body;
    }
};

class QuickUpgrade : public HeroGround {
protected:
    QuickUpgrade() {
        // The panel is not switched on like a frame: a tap on a hero of the team opens it, and
        // another tap on the same hero closes it.
        canvas = &At("SafeArea/Battle/QuickUpgrade");
        Click("../StageInfo/Team/Hero1");
    }
    static EquipmentInfo& Worn(size_t slot) { return *Hero("ArcherR").equippedEquipments[slot]; }
};

using Library = HeroGround;
using Costumes = HeroGround;
}  // namespace

TEST_F(Research, ABatchPaysEveryLevelItsOwnPriceAndStopsAtEitherCap) {
    Row& row = *Row::dict.at("attack");
    const char* button = "Normal/Shelves/Upper/Flasks/Flask1/All/Button";
    const char* dot = "Normal/Shelves/Upper/Flasks/Flask1/All/Button/Dot";
    row.maxUpgrade = 15;
    // With the cap at 15, a batch of x10 shrinks to the three levels from 12 to 15, and its price
    // is the sum of GetPrice for 0, 1 and 2. One coin less still lights the dot for the step set
    // at first, but not for the batch.
    int64_t three = row.GetPrice(0) + row.GetPrice(1) + row.GetPrice(2);
    SetGold(three - 1);
    EXPECT_TRUE(IsOpen(dot));
    Click("Normal/Steps/x10");
    EXPECT_FALSE(IsOpen(dot));
    EXPECT_EQ(TextAt("Normal/Shelves/Upper/Flasks/Flask1/All/Batch/Text"), "x3 · 다음 레벨");
    EXPECT_EQ(TextAt("Normal/Shelves/Upper/Flasks/Flask1/All/Button/Price/Count"),
              NumberHelper::GetNumString(double(three)));
    Click(button);
    EXPECT_EQ(Toast(), "돈이 부족합니다.");

    SetGold(three);
    double attack = Hero("TotemR").GetStatBaseValue(AttributeType::physicalAttack);
    // The first press buys all three levels and empties the purse. The hold goes on, and its next
    // press meets the cap before the lack of gold.
    HoldFor(button, 1.5);
    EXPECT_EQ(Record().GetUpgrade("attack"), 15);
    EXPECT_EQ(Record().gold, 0);
    EXPECT_GT(Hero("TotemR").GetStatBaseValue(AttributeType::physicalAttack), attack);
    EXPECT_EQ(Toast(), "더 이상 연구할 수 없습니다.");
    EXPECT_EQ(TextAt("Normal/Shelves/Upper/Flasks/Flask1/All/Button/Label"), "연구 완료");

    // With 0 the row has no cap of its own, and the player's max level is what stops the batch. An
    // arcade upgrade then makes room again.
    row.maxUpgrade = 0;
    SetGold(1'000'000'000);
    Click("Normal/Steps/x100");
    Click(button);
    EXPECT_EQ(Record().GetUpgrade("attack"), Player().GetMaxLevel());
    EXPECT_FALSE(IsOpen(dot));
    Player().AddUpgrade("arcade", 1);
    EXPECT_TRUE(IsOpen(dot));
}

TEST_F(Research, EveryFlaskRaisesThePowerOrTheLifeThatBlowsGiveBack) {
    AttributeContainer& hero = Hero("ArcherR");
    // ArcherR fights with physical attack, so a flask for magic or drained life may leave GetPower
    // as it was. Adding both lets each flask show its effect in one number.
    auto strength = [&] {
        return hero.GetPower() + hero.GetStatBaseValue(AttributeType::magicalAttack) +
               hero.GetRate(AttributeType::drainLife);
    };
    for (const Row* row : Row::typeListDict.at(Row::Type::normal)) {
        double before = strength();
        Player().AddUpgrade(row->uniqueId, 3);
        EXPECT_GT(strength(), before) << row->uniqueId;
    }
    Run(0.04);
    EXPECT_EQ(TextAt("Normal/Shelves/Lower/Flasks/Flask6/All/Desc"),
              "생명력 흡수 +<color=#00ff00>0.15%</color>");
}

TEST_F(Research, SpecialsBeginWithTheAttackThatTheHeroUses) {
    OpenSpecialsOf("PriestR");
    EXPECT_THAT(TextAt("Special/Side/Tray/Name"), testing::StartsWith("마법 공격력"));
    Click("Special/Sky/Orbs/Orb3");
    // Pressing the hero who is already shown has to keep orb 3; the jump to the attack belongs to
    // a change of hero.
    OpenSpecialsOf("PriestR");
    EXPECT_THAT(TextAt("Special/Side/Tray/Name"), testing::StartsWith("생명력"))
        << "it was chosen already";
    OpenSpecialsOf("ArcherR");
    EXPECT_THAT(TextAt("Special/Side/Tray/Name"), testing::StartsWith("물리 공격력"));
}

TEST_F(Research, SpecialsShareOnePriceAndAResetIsSavedAndGivesItAllBack) {
    OpenSpecialsOf("ArcherR");
    const CharacterInfo& hero = *Hero("ArcherR").characterInfo;
    Click("Special/Sky/Orbs/Orb4");
    Click("Special/Side/ButtonUpgrade");
    EXPECT_EQ(Toast(), "먼저 Brannic의 레벨을 40까지 올려서 잠금을 풀어야 합니다.");

    double life = Hero("ArcherR").GetStatBaseValue(AttributeType::life);
    Click("Special/Sky/Orbs/Orb3");
    EXPECT_EQ(TextAt("Special/Side/ButtonUpgrade/Price/Count"), "677");
    Click("Special/Side/ButtonUpgrade");
    EXPECT_EQ(Record().darkMatter, 12650 - 677);
    EXPECT_EQ(TextAt("Special/Side/Tray/Desc"), "생명력 +<color=#00ff00>3%</color>");
    // Orb 3 gave 2% and now gives 3%, so life grows by 1.03 / 1.02, about 1%.
    EXPECT_NEAR(Hero("ArcherR").GetStatBaseValue(AttributeType::life) / life, 1.03 / 1.02, 1e-3);

    Json saved = ConfirmReset();
    EXPECT_EQ(hero.GetTotalSpecialLevel(), 0);
    // The 677 just paid comes back as well; the 3250 on top went into levels bought before the
    // test.
    EXPECT_EQ(Record().darkMatter, 12650 + 3250);
    EXPECT_EQ(Record().dia, 0);
    EXPECT_EQ(Record().cashDia, 600);
    EXPECT_LT(Hero("ArcherR").GetStatBaseValue(AttributeType::life), life);
    EXPECT_EQ(saved["cu_ArcherR_upgrades"].AsText(),
              R"({"special_physicalAttack":0,"special_life":0})");
}

TEST_F(Research, HugeSpecialsNeitherPayThePlayerNorAreResetForLessThanTheyCost) {
    Hero("ArcherR").characterInfo->upgrades["special_life"] = 800;
    // The next price at this level is beyond INT_MAX, so even this purse is too small. Wrapped
    // into an int it could turn negative and pay the player. The refund is refused for a like
    // reason: added to INT_MAX - 1 it would overflow.
    Record().darkMatter = INT_MAX - 1;
    OpenSpecialsOf("ArcherR");
    Get<Button>("Special/Side/ButtonUpgrade").Click();
    EXPECT_EQ(Toast(), "암흑물질이 부족합니다.");
    Click("Special/Side/ButtonReset");
    EXPECT_EQ(Toast(), "돌려받을 암흑물질이 너무 많아 초기화할 수 없습니다.");
}

TEST_F(QuickUpgrade, ButtonsFollowTheLevelThePieceAndThePurse) {
    float starAt = At("Star").Position().x;
    HoldFor("LevelUp2", 2);
    EXPECT_EQ(Hero("ArcherR").Level(), 40);
    EXPECT_EQ(At("LevelUp").Position().x, starAt);
    Click("Star");
    EXPECT_EQ(Hero("ArcherR").Grade(), 6);
    EXPECT_FALSE(IsOpen("Star"));
    SetGold(0);
    EXPECT_FALSE(IsOpen("LevelUp/Dot"));

    HoldFor("Enchant", 2);
    EXPECT_EQ(Worn(0).level, 10);
    Click("BreakThrough");
    EXPECT_EQ(Worn(0).breakthrough, 1);
    EXPECT_TRUE(IsOpen("Enchant"));

    Click("Pieces/Armor/Item");
    // The chosen slot stays chosen when another hero comes. Hero2 wears no armour, hence the
    // toast.
    Click("../StageInfo/Team/Hero2");
    EXPECT_TRUE(IsOpen("Pieces/Armor/Item/Cell/ImageSelected"));
    Click("Enchant");
    EXPECT_EQ(Toast(), "장비를 장착해야 합니다.");
    Click("../StageInfo/Team/Hero2");
    EXPECT_FALSE(IsOpen("."));
}

TEST_F(QuickUpgrade, AReforgeBlocksThePanelAndLooksAtTheIngotsAgain) {
    ServerLink::lockStep = false;
    server.Script("/checkUpdate", {.reply = Json::Parse(R"({"success": true})"), .late = true});
    Click("Reforge");
    Click("Enchant");
    EXPECT_EQ(Worn(0).level, 4);
    // The ingots shrink while the answer is still out, so the reforge has to count them again when
    // it arrives: no new lines, and the one ingot stays.
    Record().ingot = 1;
    server.Release();
    ASSERT_TRUE(RunUntil([&] { return Get<Button>("Enchant").interactable; }));
    EXPECT_EQ(Record().ingot, 1);
    EXPECT_TRUE(Worn(0).modifies.empty());

    Click("Reforge");
    EXPECT_EQ(Toast(), "강화석이 부족합니다.");
    EXPECT_TRUE(Get<Button>("Reforge").interactable);
}

TEST_F(QuickUpgrade, AReforgeThatComesLateDoesNotShineOnAnotherHero) {
    ServerLink::lockStep = false;
    const VnObjectPool& shine = *FxUiEnchant::Instance->fxUi_EquipmentReforging_Pool;
    for (bool turnsAway : {true, false}) {
        server.Script("/checkUpdate", {.reply = Json::Parse(R"({"success": true})"), .late = true});
        // Cleared so that RunUntil waits for the lines of this round. Those left from the first
        // round would end the second wait at once.
        Worn(0).modifies.clear();
        Click("Reforge");
        if (turnsAway)
            Click("../StageInfo/Team/Hero2");
        server.Release();
        ASSERT_TRUE(RunUntil([&] { return !Worn(0).modifies.empty(); }));
        // The lines go to ArcherR in both rounds. Turning away comes first, so no shine of the
        // other round can be counted here.
        EXPECT_EQ(shine.ActiveObjectCount(), turnsAway ? 0 : 1);
        if (turnsAway)
            Click("../StageInfo/Team/Hero1");
        Run(.4);
    }
}

TEST_F(Library, HeroesStandByRankAndAreCoveredUntilOwned) {
    Enter("FrameGroup/LibraryCharacterFrame", "Content/Book");
    auto& frame = Get<LibraryCharacterFrame>("../..");
    auto idAt = [&](size_t place) {
        return frame.characterButtons[place]->attributeContainer->UniqueId();
    };
    ASSERT_EQ(frame.characterButtons.size(), 32u);
    EXPECT_EQ(idAt(0) + idAt(7) + idAt(10), "DruidRDragoonRRogueR");
    EXPECT_FALSE(frame.characterButtons[0]->imageCover->ActiveSelf());
    EXPECT_TRUE(frame.characterButtons[7]->imageCover->ActiveSelf());

    Click("Right/Skills/Skill1");
    EXPECT_TRUE(IsOpen("Right/Picture/Skill"));
    Click("Filters/Tab1");
    EXPECT_FALSE(IsOpen("Right/Picture/Skill"));
    EXPECT_EQ(TextAt("Right/Plate/Name"), "<color=#FFA74E>[전설] 실바</color>");
    EXPECT_EQ(At("Left").GetComponentsInChildren<LibraryCharacterButton>().size(), 10u);
    // No hero passes filter 99, so the choice has to become empty instead of staying with a hero
    // who is no longer listed.
    frame.OnClickFilter(99);
    EXPECT_FALSE(frame.selectedCharacter);

    Click("Other");
    EXPECT_FALSE(IsOpen("."));
    Player().PickCharacter(*CharacterCsvData::dict.at("DragoonR"), 1);
    frame.SetOn();
    EXPECT_FALSE(frame.characterButtons[7]->imageCover->ActiveSelf());
}

TEST_F(Library, AFilterShowsOneSlotAndDropsTheChoice) {
    Enter("FrameGroup/LibraryEquipmentFrame", "Content/Book");
    Click("Left/List/View/Content/Item");
    EXPECT_EQ(TextAt("Right/Tray/Name"), "골판지 검");
    EXPECT_EQ(TextAt("Right/Tray/Chosen/Row/Values"), "+80\nx1.01");
    Click("Filters/Tab1");
    EXPECT_EQ(At("Left").GetComponentsInChildren<Item>().size(), 4u * 12);
    EXPECT_FALSE(IsOpen("Right/Tray/Name"));
    EXPECT_FALSE(IsOpen("Right/Tray/Chosen"));
}

TEST_F(Costumes, TheScreenGivesWayToALowerInset) {
    canvas = ScreenGallery::Place("gallery/screens/heroes/Costumes").Find("Content");
    float deco = At("Deco").rect->AnchoredPosition().y, page = At("Hats").rect->SizeDelta().y;
    // The resize is called by hand once the offset is set, and the values to compare with were
    // read before. An inset of 80 raises Deco by 15 and takes 50 from the height of Hats.
    SafeAreaPanel::Instance->offsetBottom = 80;
    Get<CostumeFrameAdjuster>("..").OnResizeScreen();
    EXPECT_EQ(At("Deco").rect->AnchoredPosition().y, deco + 15);
    EXPECT_EQ(At("Hats").rect->SizeDelta().y, page - 50);
}
