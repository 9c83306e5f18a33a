/*
 * Drives the inventory and the popups for alchemy, enchanting, making and automatic sale through
 * taps and direct calls, then compares the widgets with the player's record. Pieces come in
 * through Pick, which returns the record they landed in, so a test can follow one piece while
 * cells move and selections change. The record of a piece that is gone can be taken by the next
 * find, and two tests depend on that. Run lets time pass, so that grids refresh and server answers
 * arrive. The last test calls the rule for the possible number to make without a screen.
 */
#include <algorithm>

#include "app/net/NetworkGround.h"
#include "engine/app/Screen.h"
#include "player/AttributeContainer.h"
#include "ui/gallery/ScreenGallery.h"
#include "ui/items/AlchemistInfoPanel.h"
#include "ui/items/AutoSellOptionPanel.h"
#include "ui/items/EquipmentGrowth.h"
#include "ui/items/InventoryPanel.h"
#include "ui/items/ItemInfoComponent.h"
#include "ui/items/PopupUpgradeEquipment.h"
#include "ui/items/making/InventoryFrame.h"
#include "ui/items/making/PopupAlchemize.h"
#include "ui/items/making/PopupMaking.h"
#include "ui/navigation/GotoUtil.h"

namespace {
class EquipmentScreens : public NetworkGround {
protected:
    // Finds the new piece by comparing the addresses of the spare pieces before and after. It
    // throws when no new address turns up, so a failed pick cannot pass for an older piece.
    static EquipmentInfo& Pick(const char* id) {
        std::vector<EquipmentInfo*> before = SpareEquipments(Record());
        Player().PickEquipment(*EquipmentCsvData::dict.at(id), 1);
        for (EquipmentInfo* piece : SpareEquipments(Record()))
            if (std::ranges::count(before, piece) == 0)
                return *piece;
        throw std::runtime_error("nothing was picked up");
    }
    InventoryPanel& OpenInventory() {
        GotoUtil::Instance->Goto_HunterFrame();
        Run(.3);
        return Get<InventoryPanel>("FrameGroup/HunterFrame/Content/Pages/Equipment");
    }
    AlchemistInfoPanel& OpenAlchemy() {
        auto& alchemy = Get<AlchemistInfoPanel>("Popups/PopupAlchemy/Content/Panel");
        alchemy.Open();
        Run(.3);
        return alchemy;
    }
    PopupUpgradeEquipment& OpenUpgrade(EquipmentInfo& piece) {
        auto& popup = Get<PopupUpgradeEquipment>("Popups/PopupUpgradeEquipment");
        popup.SetEquipment(piece);
        Run(.3);
        return popup;
    }
    void TapOn(const Component* widget) {
        Rect box = widget->object->rect->WorldBox();
        TapAt(box.Min() + box.Size() * .5f);
        Run(.3);  // a quicker tap at the same place would be the second half of a double click
    }
    static long ShownCells(const EquipmentGrid& grid) {
        return std::ranges::count_if(grid.items,
                                     [](Item* cell) { return cell->object->ActiveSelf(); });
    }
};
}  // namespace

TEST_F(EquipmentScreens, TheGridShowsWholeRowsInOrderAndCountsTheStorage) {
    InventoryPanel& panel = OpenInventory();
    // The numbers fit rows of ten, at least three of them, with a free cell always left at the
    // end: 29 pieces show 30 cells, 30 show 40 and 250 show 260. The unsigned 0 fixes the type
    // that the loop compares with a size.
    for (auto [pieces, cells, counter] : {std::tuple(0u, 30, "0/250"),
                                          {29, 30, "29/250"},
                                          {30, 40, "30/250"},
                                          {250, 260, "<color=red>250</color>/250"}}) {
        // Adds only what the previous round lacks: 0, 29, 1 and 220 pieces.
        while (SpareEquipments(Record()).size() < pieces)
            Player().PickEquipment(*EquipmentCsvData::dict.at("ring1"), 1);
        Run(.04);
        EXPECT_EQ(ShownCells(panel.grid), cells);
        EXPECT_EQ(panel.textCount->text, counter);
    }
    EquipmentInfo &armor = Pick("plate5"), &weapon = Pick("sword5"), &best = Pick("ring9");
    Run(.04);
    // The ring was picked last and comes first, and the sword goes before the armour although it
    // was picked later, so the order is not that of picking.
    EXPECT_EQ(panel.grid.items[0]->equipmentInfo, &best);
    EXPECT_EQ(panel.grid.items[1]->equipmentInfo, &weapon);
    EXPECT_EQ(panel.grid.items[2]->equipmentInfo, &armor);
    EquipmentInfo& grown = Pick("plate5");
    // Level 9 puts the second plate ahead of its twin but not ahead of the sword, so it lands in
    // the third cell.
    grown.SetLevel(9);
    panel.RefreshItems();
    Run(.04);
    EXPECT_EQ(panel.grid.items[2]->equipmentInfo, &grown);
}

TEST_F(EquipmentScreens, TheSelectionFollowsItsPiece) {
    EquipmentInfo& bow = Pick("bow3");
    InventoryPanel& panel = OpenInventory();
    TapOn(panel.grid.items[0]);
    Pick("bow9");  // it takes the first cell
    Run(.04);
    // The selection means a piece and not a place: the bow moved to the second cell, and the mark
    // has to move with it.
    EXPECT_EQ(panel.selectedItem.Get(), panel.grid.items[1].Get());
    EXPECT_FALSE(panel.grid.items[0]->imageSelected->ActiveSelf());

    TapOn(panel.buttonEquip);
    EXPECT_EQ(panel.currentAttr->equippedEquipments[0].get(), &bow);
    EXPECT_EQ(panel.selectedItem.Get(), panel.equippedItems[0].Get());
    TapOn(panel.buttonUnequip);
    EXPECT_EQ(panel.selectedItem->equipmentInfo, &bow);
    EXPECT_FALSE(panel.equippedItems[0]->equipmentInfo);

    // Without a hero nothing worn stays selected, and the buttons for all slots do nothing.
    TapOn(panel.buttonEquip);
    panel.SetCurrentAttr(nullptr);
    EXPECT_FALSE(panel.selectedItem);
    // Both are called directly, past the buttons. The bow must stay on the hero who wears it,
    // which leaves bow9 as the one spare piece.
    panel.OnClickUnequipAll();
    panel.OnClickAutoEquip();
    EXPECT_NE(bow.characterIdx, 0);
    EXPECT_EQ(SpareEquipments(Record()).size(), 1u);
}

TEST_F(EquipmentScreens, APieceThatStartsWeakerTellsHowItGetsBetterUntilTheOldOneIsSold) {
    InventoryPanel& panel = OpenInventory();
    AttributeContainer& hero = *panel.currentAttr;
    EquipmentInfo &old = Pick("bow4"), &armor = Pick("leather4");
    // Level 42 and four breakthroughs make the old bow stronger than a fresh bow5, the case in
    // which the promise has to appear.
    old.SetLevel(42);
    old.breakthrough = 4;
    for (EquipmentInfo* piece : {&old, &armor, &Pick("ring4")})
        Player().EquipEquipment(hero, *piece);
    EquipmentInfo &better = Pick("bow5"), &other = Pick("bow3");
    Run(.04);
    // Selects the cell as well as asking, so the order of calls matters: the better bow must come
    // last for buttonEquip to put it on.
    auto tells = [&](Item* cell) {
        TapOn(cell);
        return panel.textPromise->object->ActiveInHierarchy();
    };
    EXPECT_FALSE(tells(panel.grid.CellOf(&other)));
    EXPECT_TRUE(tells(panel.grid.CellOf(&better)));
    double power = hero.GetPower();
    TapOn(panel.buttonEquip);
    // The exchange costs power for now, and the promise stays because the old bow is still owned.
    EXPECT_LT(hero.GetPower(), power);
    EXPECT_TRUE(panel.textPromise->object->ActiveInHierarchy());
    EXPECT_FALSE(tells(panel.equippedItems[1]));
    EXPECT_TRUE(tells(panel.equippedItems[0]));

    AlchemistInfoPanel& alchemy = OpenAlchemy();
    TapOn(alchemy.grid.CellOf(&old));
    TapOn(alchemy.buttonStart);
    // With the old bow melted the promise has to go. ActiveSelf reads the label's own switch,
    // whether or not its parents are shown.
    EXPECT_FALSE(panel.textPromise->object->ActiveSelf());
    EXPECT_TRUE(panel.itemInfoPanel->textSlot->object->ActiveSelf());
}

TEST_F(EquipmentScreens, ThePaneHidesTheHerosButtonsWhollyAtEveryWidth) {
    Pick("bow3");
    TapOn(OpenInventory().grid.items[0]);
    // Paths now start at this page. At each width the pane must reach from the left edge of one
    // button to the right edge of the other, give or take one unit.
    canvas = &At("FrameGroup/HunterFrame/Content");
    for (float width : {1680, 960, 1280}) {
        Screen::SetSize({width, 720});
        Run(.1);
        Rect pane = At("Pages/Equipment/Pane").rect->WorldBox();
        EXPECT_LE(pane.x, At("Details/ButtonLevelUp").rect->WorldBox().x + 1) << width;
        EXPECT_GE(pane.Max().x, At("Details/ButtonStar").rect->WorldBox().Max().x - 1) << width;
    }
}

TEST_F(EquipmentScreens, HoldingTheButtonEnchantsAsFarAsIngotsAndTheLimitGo) {
    EquipmentInfo& sword = Pick("sword5");
    // Pays exactly for the steps from level 1 to 2 and from 2 to 3, so the hold must stop at 3
    // with nothing left.
    Record().ingot = sword.csvData->GetUpgradePrice(1) + sword.csvData->GetUpgradePrice(2);
    PopupUpgradeEquipment& popup = OpenUpgrade(sword);
    auto hold = [&] {
        Vec3 at = popup.buttonUpgrade->Position();
        Hold({at.x, at.y}, true);
        Run(3);
        Hold({at.x, at.y}, false);
    };
    hold();
    EXPECT_EQ(sword.level, 3);
    EXPECT_EQ(Record().ingot, 0);
    EXPECT_EQ(Toast(), "강화석이 부족합니다.");

    // Now there is plenty, yet the hold ends at level 10: a breakthrough is a step of its own, and
    // holding must not trigger it.
    Record().ingot = 1'000'000;
    Record().extraction = 1'000;
    hold();
    EXPECT_EQ(sword.level, 10);
    EXPECT_EQ(sword.breakthrough, 0);
    Record().extraction = EquipmentGrowth::BreakthroughPrice(sword);
    TapOn(popup.buttonBreakthroughExtraction);
    EXPECT_EQ(Record().extraction, 0);

    // What it promises is what it gives; then the player's level cap holds.
    std::string promised = popup.textStatUpgrade->text;
    // The promise was read before this tap, because the label belongs to the next step as soon as
    // the level rises.
    TapOn(popup.buttonUpgrade);
    std::string value = EquipmentGrowth::GetNumberStr(
        sword.GetEquipmentValue(AttributeType::physicalAttack, sword.level, true));
    EXPECT_TRUE(promised.ends_with("+" + value + "</color>")) << promised << " " << value;
    hold();
    EXPECT_EQ(sword.level, Player().GetMaxLevel());
}

TEST_F(EquipmentScreens, AnOpenWindowHearsWhatTheFightBrings) {
    EquipmentInfo& sword = Pick("sword5");
    // One ingot short, so a single one tips the balance. Nothing runs between the gain and the
    // check: the open window has to react at once.
    Record().ingot = sword.GetUpgradePrice() - 1;
    PopupUpgradeEquipment& popup = OpenUpgrade(sword);
    EXPECT_FALSE(popup.noticeUpgradeEquipment->ActiveSelf());
    Player().AddLong("ingot", 1);
    EXPECT_TRUE(popup.noticeUpgradeEquipment->ActiveSelf());
    Player().AddInt("extraction", 1234 - Record().extraction);
    EXPECT_EQ(popup.textMyExtraction->text, "1,234");
}

TEST_F(EquipmentScreens, AReforgeLooksAgainWhenTheServerHasAnswered) {
    EquipmentInfo& dagger = Pick("dagger7");
    dagger.SetLevel(9);
    int64_t price = dagger.GetModifyPrice();
    ASSERT_GT(price, 0);
    PopupUpgradeEquipment& popup = OpenUpgrade(dagger);
    // What it costs in the end.
    auto reforge = [&](const std::function<void()>& meanwhile) {
        Record().ingot = price;
        dagger.modifies.clear();
        popup.OnClickModify();
        // Locked until the answer arrives, so a further tap cannot start a second reforge.
        EXPECT_FALSE(popup.buttonModify->interactable);
        meanwhile();
        // Read after the interference, so that ingots it removed do not count as part of the cost.
        int64_t before = Record().ingot;
        Run(.2);
        EXPECT_TRUE(popup.buttonModify->interactable);
        return before - Record().ingot;
    };

    EXPECT_EQ(reforge([] {}), price);
    ASSERT_EQ(dagger.modifies.size(), 2u);
    double life = dagger.GetEquipmentValue(AttributeType::life, 9, false);
    double extra = dagger.GetEquipmentValue(AttributeType::life, 9, true) - life;
    // The value with the modifies less the value without them is the bonus alone. It must lie
    // between 2 and 25 percent of the base, with a little room for rounding.
    EXPECT_TRUE(extra >= life * .0199 && extra <= life * .2501) << extra;

    // Three events must each make the reforge cost nothing: a refusal, an ingot missing from the
    // price, and a piece that is gone. The last one puts a ring into the dagger's record, so the
    // reference then names the ring and no further case could follow it.
    server.Script("/checkUpdate", {Json::Object({{"success", false}})});
    for (const std::function<void()>& meanwhile :
         std::initializer_list<std::function<void()>>{[] {},  // refused
                                                      [] { Record().ingot -= 1; },
                                                      [&] {
                                                          Player().RemoveEquipableEquipment(dagger);
                                                          Pick("ring1");  // in the same record
                                                      }}) {
        EXPECT_EQ(reforge(meanwhile), 0);
        EXPECT_TRUE(dagger.modifies.empty());
    }
}

TEST_F(EquipmentScreens, AlchemyPaysWhatItShowsOnceAndForgetsItsMarks) {
    for (const char* id : {"sword1", "ring2", "bow3", "bow5", "bow8", "bow9"})
        Pick(id);
    AlchemistInfoPanel& alchemy = OpenAlchemy();
    TapOn(alchemy.buttonStart);
    EXPECT_EQ(Toast(), "선택한 장비가 없습니다.");

    TapOn(alchemy.grid.items[5]);
    // The cell just tapped is one of the two that the first button marks, so the count is 2 and
    // not 3. Pressing it again clears both, and after the other button's two it adds its own for
    // 4.
    for (auto [button, marked] : {std::pair(alchemy.buttonSelectFD, 2u),
                                  {alchemy.buttonSelectFD, 0u},
                                  {alchemy.buttonSelectA, 2u},
                                  {alchemy.buttonSelectFD, 4u}}) {
        TapOn(button);
        EXPECT_EQ(alchemy.selectedMyIdxs.size(), marked);
    }
    int64_t ingots = Record().ingot + alchemy.totalGold;
    EXPECT_EQ(alchemy.textExtraction->text, "+72");  // F 2, D 3, A 11, AAA+ 56
    TapOn(alchemy.buttonStart);
    EquipmentInfo& found = Pick("staff10");  // in the record of a melted piece
    Run(.4);
    // The second start must not melt the staff that now lies in a record marked earlier, nor pay
    // again. Six pieces less four melted plus the staff make 3.
    TapOn(alchemy.buttonStart);
    EXPECT_EQ(found.count, 1);
    EXPECT_EQ(SpareEquipments(Record()).size(), 3u);
    EXPECT_EQ(Record().ingot, ingots);
    EXPECT_EQ(Record().extraction, 72);
    for (Item* cell : alchemy.grid.items)
        EXPECT_EQ(cell->imgInnerGroup->alpha, 1);
}

TEST_F(EquipmentScreens, TheSaleListsWhatFallsMeanwhileAndGivesWayToTheShop) {
    AlchemistInfoPanel& alchemy = OpenAlchemy();
    // Picked while the window is already open, so the list has to take it in by itself.
    EquipmentInfo& found = Pick("bow3");
    Run(.04);
    EXPECT_TRUE(alchemy.grid.CellOf(&found));
    Tap("Popups/PopupAlchemy/Header/Resources/Dia/ButtonPlus");
    Run(.6);
    EXPECT_TRUE(IsOpen("FrameGroup/ShopFrame"));
    EXPECT_FALSE(IsOpen("Popups/PopupAlchemy"));
}

TEST_F(EquipmentScreens, ATapMarksNoPieceThatHasJustComeUnderTheFinger) {
    for (const char* id : {"bow3", "bow5", "bow8"})
        Pick(id);
    AlchemistInfoPanel& alchemy = OpenAlchemy();
    // Names the cell and not the piece. Once bow9 arrives the cell shows a different piece from
    // the one the player aimed at, so the first tap is ignored and the second counts.
    Item& last = *alchemy.grid.items[2];
    Pick("bow9");  // a find that moves the others
    Run(.1);
    TapOn(&last);
    EXPECT_TRUE(alchemy.selectedMyIdxs.empty());
    TapOn(&last);
    EXPECT_EQ(alchemy.selectedMyIdxs, std::set{last.equipmentInfo->myIdx});

    Pick("bow1");  // behind all others
    Run(.1);
    // The new bow went to the end and left this cell as it was, so the first tap counts here.
    TapOn(alchemy.grid.items[0]);
    EXPECT_EQ(alchemy.selectedMyIdxs.size(), 2u);

    TapOn(alchemy.buttonStart);
    Run(.1);  // what is left has moved up
    TapOn(alchemy.grid.items[0]);
    EXPECT_TRUE(alchemy.selectedMyIdxs.empty());
}

TEST_F(EquipmentScreens, AlchemysTargetsAreListedButNeverMelted) {
    EquipmentInfo& bow = Pick("bow3");
    AlchemistInfoPanel& alchemy = OpenAlchemy();
    Item &piece = *alchemy.grid.items[0], &stack = *alchemy.grid.items[1];
    for (size_t listed : {1, 0, 1}) {
        alchemy.OnSelectItemForAlchemist(piece);
        EXPECT_EQ(alchemy.targetItems.size(), listed);
    }

    // Of a stack the number is asked first.
    auto& picker = *ScreenGallery::Place("gallery/screens/items/PopupAlchemize")
                        .GetComponent<PopupAlchemize>();
    alchemy.popupAlchemize = &picker;
    // The second cell is given a stack of 5. It joins the list only after the number has been
    // answered, so the size stays at 1 while the question is open.
    CraftInfo five{"sampleIngot", 5};
    stack.SetCraftInfo(&five);
    alchemy.OnSelectItemForAlchemist(stack);
    EXPECT_FALSE(picker.IsHidden());
    EXPECT_EQ(alchemy.targetItems.size(), 1u);
    alchemy.OnCompleteAlchemize(3);
    EXPECT_EQ(alchemy.targetItems.back().Get(), &stack);

    // Starting must leave the listed bow alone, and switching the panel off empties the list.
    alchemy.OnClickStart();
    EXPECT_EQ(bow.count, 1);
    alchemy.object->SetActive(false);
    EXPECT_TRUE(alchemy.targetItems.empty());
}

TEST_F(EquipmentScreens, CraftsOfOneTypeTakeTheGridWithTheBestFirst) {
    SceneObject& screen = ScreenGallery::Place("gallery/screens/items/Inventory");
    screen.GetComponent<BaseFrame>()->SetOn();
    Run(.4);
    InventoryFrame& inventory = *screen.GetComponentInChildren<InventoryFrame>();
    CraftCsvData plain, best, shard;
    best.rank = shard.rank = Rank::legend;
    shard.type = CraftCsvData::Type::fragment;
    // The table points at rows that live in this test. Two ids share one row, so only their counts
    // tell them apart.
    CraftCsvData::dict["plain"] = CraftCsvData::dict["spent"] = &plain;
    CraftCsvData::dict["best"] = &best;
    CraftCsvData::dict["shard"] = &shard;
    const std::vector<Ref<Item>>& cells = inventory.grid.items;
    // Selects a cell first, so that the new contents have a selection to clear.
    inventory.OnSelectItem(*cells[0]);

    inventory.SetCraftInfos({{"plain", 3}, {"spent", 0}, {"shard", 1}, {"best", 2}},
                            CraftCsvData::Type::craft);
    // One entry drops out for its count of 0 and the shard for its type, which leaves best before
    // plain by rank. StaticInit comes ahead of the ASSERT, which would leave the test on failure.
    CraftCsvData::StaticInit();
    ASSERT_TRUE(cells[0]->craftInfo && cells[1]->craftInfo);
    EXPECT_EQ(cells[0]->craftInfo->uniqueId, "best");
    EXPECT_EQ(cells[1]->craftInfo->count, 3);
    EXPECT_FALSE(cells[2]->craftInfo || cells[0]->equipmentInfo || inventory.selectedItem);

    inventory.grid.Fill(SpareEquipments(Record()));
    EXPECT_FALSE(cells[0]->craftInfo);
}

TEST_F(EquipmentScreens, MakingWaitsForTheServerAndClosesOnlyWhenItAgrees) {
    auto& popup =
        *ScreenGallery::Place("gallery/screens/items/PopupMaking").GetComponent<PopupMaking>();
    popup.SetOn();
    Run(.4);
    int made = 0;
    popup.eventMake.Add(&popup, [&] { ++made; });
    Record().gold = Player().GetMakePrice();

    server.Script("/makeCraft", {Json::Parse(R"({"success":false,"failReason":"No."})")});
    popup.OnClickConfirm();
    EXPECT_FALSE(popup.buttonConfirm->interactable || popup.buttonMax->interactable);
    Run(.4);
    EXPECT_EQ(Toast(), "No.");
    EXPECT_EQ(made, 0);
    EXPECT_FALSE(popup.IsHidden());
    Json asked = server.Take().back().body;
    EXPECT_EQ(GetFieldString(asked, "uniqueId"), "sampleIngot");
    EXPECT_EQ(asked["count"].AsInt(), 1);

    // No answer is scripted for this second try and the server agrees to it, so the event comes
    // once and the popup closes.
    TapOn(popup.buttonConfirm);
    Run(.6);
    EXPECT_EQ(made, 1);
    EXPECT_TRUE(popup.IsHidden());
}

TEST_F(EquipmentScreens, AutoSellAsksForASummonLevel) {
    Record().summonLevelWeapon = 2;
    Get<BaseFrame>("Popups/PopupAutoSell").SetOn();
    Run(.3);
    auto& panel = Get<AutoSellOptionPanel>("Popups/PopupAutoSell/Board/Ranks");
    // C and SSS are accepted and give the two ones in the options below. A asks for a summon level
    // of 3, so at 2 it is refused and its toggle stays off.
    for (const char* rank : {"C", "SSS", "A"})
        TapOn(panel.toggleSubrank.at(rank));
    EXPECT_EQ(Toast(), "소환 레벨이 3이상 이어야 합니다.");
    EXPECT_FALSE(panel.toggleSubrank.at("A")->IsOn());
    EXPECT_EQ(Record().autoSellOption, (std::vector{0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0}));
}

TEST(Making, GoldAndEveryMaterialLimitHowManyCanBeMade) {
    auto twelve = [](const std::string&) { return 12; };
    // Three would cost 299,997, one more than there is.
    EXPECT_EQ(MaxMakeCount(299'996, 99'999, {{"a", 1}}, twelve), 2);
    // The gold alone would do for a hundred billion, more than 32 bits hold, but 12 of b at 5 each
    // allow only 2.
    EXPECT_EQ(MaxMakeCount(1'000'000'000'000, 10, {{"a", 1}, {"b", 5}}, twelve), 2);
    // A price of 0 must not end in a division by zero, and 12 of the 13 needed make none. With no
    // materials listed the answer is 0 too, although the gold would do for 100.
    EXPECT_EQ(MaxMakeCount(1'000, 0, {{"a", 13}}, twelve), 0);
    EXPECT_EQ(MaxMakeCount(1'000, 10, {}, twelve), 0);
}
