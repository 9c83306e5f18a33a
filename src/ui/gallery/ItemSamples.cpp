/*
 * Fills the screens of item making and the lists of set bonuses with samples, written partly into
 * the static tables and the player's own data. ItemSamples searches below its object for each kind
 * of screen and hands those it finds to the matching Fill overload. The overloads share one recipe
 * and reach each other's screens through ScreenGallery::Place. SetSamples adds its sets to the
 * bonus table and then installs the two functions through which levels are read and raised.
 */
#include "ui/gallery/ItemSamples.h"

#include <deque>
#include <map>

#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/SetBonusCsvData.h"
#include "data/text/ColorPlaceholders.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/gallery/ScreenGallery.h"
#include "ui/items/ItemInfoComponent.h"
#include "ui/items/making/InventoryFrame.h"
#include "ui/items/making/InventoryItem.h"
#include "ui/items/making/ItemMoveInfo.h"
#include "ui/items/making/MakingFrame.h"
#include "ui/items/making/MaterialComponent.h"
#include "ui/items/making/PopupAlchemize.h"
#include "ui/items/making/PopupItemInfo.h"
#include "ui/items/making/PopupMaking.h"
#include "ui/items/sets/EquipableComponent.h"
#include "ui/items/sets/SetBonusLevels.h"
#include "ui/items/sets/SetBonusPanel.h"

REGISTER_COMPONENT(ItemSamples)
REGISTER_COMPONENT(SetSamples)

namespace {
using Kind = VEKReward::Type;

template <class T>
T& InGallery(const char* screen) {
    // Place makes the screen if it is not there yet, so one sample can refer to a screen that was
    // never opened. The screen must contain a T, because the result is dereferenced at once.
    return *ScreenGallery::Place(std::string("gallery/screens/items/") + screen)
                .GetComponentInChildren<T>(true);
}

const CraftCsvData& Recipe() {
    // The dictionary stores this object's address, so it must outlive the call. Later calls write
    // the same values under the same key and leave a single entry.
    static CraftCsvData recipe;
    recipe.uniqueId = "sampleIngot";
    recipe.icon = "craft_ingot";
    recipe.materials = {{"gold", 1}, {"ingot", 5}};
    CraftCsvData::dict[recipe.uniqueId] = &recipe;
    return recipe;
}

// The strip needs at least three slots: they are written one by one before the recipe's two
// materials are passed to it.
void Fill(MaterialComponent& strip) {
    strip.materials[0]->SetResource(Kind::gold, 99999);
    strip.materials[1]->SetResource(Kind::ingot, 5);
    strip.materials[2]->SetNull();
    strip.SetMaterials(Recipe().materials);
    strip.popupItemInfo = &InGallery<PopupItemInfo>("PopupItemInfo");
    // Later siblings are drawn on top. Place puts a new popup at index 0, below the others, so the
    // details are moved to the end here to appear above the popup that opens them.
    strip.popupItemInfo->object->SetAsLastSibling();
}

void Fill(MakingFrame& making) {
    // Static because the selected item is given its address, which has to stay valid after this
    // function returns.
    static EquipmentInfo piece;
    piece = EquipmentInfo("sword9", 1);
    piece.SetValues();
    making.selectedItem = making.object->GetComponentInChildren<Item>(true);
    making.selectedItem->SetEquipmentInfo(&piece);
    making.selectedItem->imageSelected->SetActive(true);
    making.buttonMake->object->SetActive(true);
    making.buttonMake->eventClick.Add(&making,
                                      [] { InGallery<PopupMaking>("PopupMaking").SetOn(); });
    ItemInfoComponent& pane = *making.object->GetComponentInChildren<ItemInfoComponent>(true);
    pane.SetEquipment(piece);
    // A copy, so that naming every character as a possible wearer changes this pane alone and not
    // the shared row of the table.
    EquipmentCsvData forAll = *piece.csvData;
    forAll.equipableCharacters = CharacterCsvData::dict.Values();
    pane.equipableComponent->SetEquipmentData(forAll);
}

// The order matters: the pieces are picked up first, then one is equipped, and the grid, slots and
// count are filled last, so that they show the player's state after both changes. The player must
// have at least one hero.
void Fill(InventoryFrame& inventory) {
    UserInfo& player = *User::instance->userInfo;
    AttributeContainer* hero = User::instance->GetAttrsForPowerSort().at(0);
    for (const char* id : {"bow9", "staff6", "leather4", "ring3", "sword1", "shield2"})
        User::instance->PickEquipment(*EquipmentCsvData::dict.at(id), 1);
    User::instance->EquipEquipment(*hero, *SpareEquipments(player).at(0));
    inventory.OnChangeAttr(hero);
    inventory.grid.Fill(SpareEquipments(player));
    // The hero needs at least as many equipment slots as the frame shows. A slot that holds no
    // piece passes null.
    for (size_t slot = 0; slot < inventory.equippedItems.size(); ++slot)
        inventory.equippedItems[slot]->SetEquipmentInfo(hero->equippedEquipments[slot].get());
    inventory.textCount->text =
        Format("{0}/{1}", player.GetUnequippedEquipmentCount(), GameConst::MaxEquipmentCount);
    inventory.object->GetComponentInChildren<ItemInfoFrame>()->SetItem({Recipe().uniqueId, 12});
    inventory.object->GetComponentInChildren<StatEnchantComponent>()->SetTitleAndValue(
        EquipmentCsvData::GetAttributeTypeStr(AttributeType::life), "+120", int(Rank::rare));
}

void Fill(PopupItemInfo& popup) {
    // A popup that already has a title was given its item by whoever opened it and keeps that
    // item; the ingot goes into a blank one.
    if (popup.textTitle->text.empty())
        popup.SetResource(Kind::ingot);
    ItemMoveInfo& source = *popup.object->GetComponentInChildren<ItemMoveInfo>();
    source.SetMaking(Recipe().uniqueId, 2);
    source.makingMenu = &InGallery<BaseFrame>("Making");
    source.makingTab = InGallery<MakingFrame>("Making").buttonGearEtc;
}

void Fill(PopupAlchemize& popup) {
    popup.item->SetResource(Kind::ingot, 12);
    popup.SetCraft({Recipe().uniqueId, 12});
    popup.eventConfirmCount.Add(&popup, [](int count) {
        AlertUI::instance->ShowAlert(Format("{0} x{1}", LC("판매"), count));
    });
}

void Fill(PopupMaking& popup) {
    popup.item->SetEquipmentCsvData("sword9", 1);
    popup.SetCraftCsvData(Recipe());
}

// The fold expression handles the listed types in order, and overload resolution picks the Fill
// for each. A type that is not found below the root gives null and is skipped, which lets one
// component serve different screens.
template <class... Screens>
void FillEach(const SceneObject& root) {
    auto fill = [](auto* screen) {
        if (screen)
            Fill(*screen);
    };
    (fill(root.GetComponentInChildren<Screens>()), ...);
}

SetBonusCsvData& AddSet(const char* family, const std::string& desc, double value) {
    // The table keeps pointers to these sets. A deque does not move its elements when it grows at
    // the end, as a vector might, so the earlier pointers stay valid.
    static std::deque<SetBonusCsvData> sets;
    SetBonusCsvData& set = sets.emplace_back();
    std::vector<SetBonusCsvData*>& list = SetBonusCsvData::typeDictList[family];
    set.type = family;
    // Taken before the set is appended, so that idx equals its position in the family's list: 0
    // for the first set of an empty family, 1 for the next.
    set.idx = int(list.size());
    set.desc = desc;
    set.descGreenColored = ColorPlaceholders(desc, 2, "#00ff00");
    set.descRedColored = ColorPlaceholders(desc, 2, "#ff0000");
    set.stat1Value = value;
    list.push_back(&set);
    return set;
}

// The first of them is complete.
void AddEquipmentSets() {
    for (int tier : {1, 3, 5}) {
        auto piece = [tier](const char* kind) {
            EquipmentCsvData* row = EquipmentCsvData::dict.at(kind + std::to_string(tier));
            if (tier == 1)
                User::instance->PickEquipment(*row, 1);
            return row;
        };
        SetBonusCsvData& set = AddSet(
            "setEquipment", EquipmentCsvData::GetAttributeTypeStr(AttributeType::life) + " +{0}",
            500 * tier);
        set.equipmentCsvData1 = piece("sword");
        set.equipmentCsvData2 = piece("staff");
        set.equipmentCsvData3 = piece("leather");
        set.equipmentCsvData4 = piece("clothes");
        set.equipmentCsvData5 = piece("shield");
        set.equipmentCsvData6 = piece("ring");
        set.subRank = set.equipmentCsvData1->subRank;
        // Integer division turns tiers 1, 3 and 5 into ranks 0, 1 and 3: 1/2 + 1/5 is 0, 3/2 + 3/5
        // is 1, and 5/2 + 5/5 is 3.
        set.rank = Rank(tier / 2 + tier / 5);
        set.reward = {Kind::dia, 100 * tier};
    }
}

// The first of them can be raised once.
void AddMonsterSets() {
    const EquipmentCsvData::List& dolls =
        EquipmentCsvData::typeListDict.at(EquipmentCsvData::Type::material);
    // Starting at 0, 6, 12 and 18, this makes four sets of six dolls, so the table must hold at
    // least 24 of them.
    for (size_t first = 0; first < 24; first += 6) {
        SetBonusCsvData& set = AddSet(
            "setMonster",
            EquipmentCsvData::GetAttributeTypeStr(AttributeType::physicalAttack) + " x{0}", 1.02);
        size_t next = first;
        for (std::string* id :
             {&set.setId1, &set.setId2, &set.setId3, &set.setId4, &set.setId5, &set.setId6}) {
            *id = dolls.at(next++)->uniqueId;
            // next has already moved past this doll, so the first nine dolls are given, in amounts
            // of 2, 3, 1, 2, 3, 1 and so on. That covers all of the first set and half of the
            // second.
            if (next <= 9)
                User::instance->AddUpgrade(*id, 1 + int(next % 3));
        }
        set.name = CharacterCsvData::dict.at(set.setId1)->name;
    }
}
}  // namespace

void ItemSamples::OnFirstRun() {
    FillEach<MakingFrame, InventoryFrame, PopupItemInfo, PopupAlchemize, PopupMaking,
             MaterialComponent>(*object);
}

void SetSamples::OnCreated() {
    // Static, so that the lambdas below can use it without a capture. A set that has no entry yet
    // reads as level 0. The keys are addresses, which hold because AddSet never moves or removes a
    // set.
    static std::map<const SetBonusCsvData*, int> levels;
    SetBonusCsvData::StaticInit();
    if (object->GetComponentInChildren<MonsterSetBonusPanel>(true))
        AddMonsterSets();
    else
        AddEquipmentSets();
    SetBonusLevels::get = [](const SetBonusCsvData& set) { return levels[&set]; };
    // The level rises before the event is sent, so that a listener that asks for it gets the new
    // value.
    SetBonusLevels::raise = [](const SetBonusCsvData& set) {
        ++levels[&set];
        User::instance->EventChangeMySetBonuses(set.type, std::to_string(set.idx));
    };
}
