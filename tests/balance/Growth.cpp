// Making heroes stronger.

#include "balance/Curve.h"
#include "balance/Errands.h"
#include "balance/Hands.h"
#include "data/GameConst.h"
#include "data/rules/ResearchRules.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "engine/ui/Button.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/heroes/CharacterAbilityPanel.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/research/CharacterMonsterPanel.h"
#include "ui/heroes/research/CharacterSpecialItem.h"
#include "ui/heroes/research/CharacterSpecialPanel.h"
#include "ui/heroes/research/CharacterUpgradeItem.h"
#include "ui/heroes/research/ResearchDungeonItem.h"
#include "ui/heroes/research/ResearchHunterItem.h"
#include "ui/heroes/research/SpecialPrices.h"
#include "ui/items/AlchemistInfoPanel.h"
#include "ui/items/EquipmentGrowth.h"
#include "ui/items/InventoryPanel.h"
#include "ui/items/Item.h"
#include "ui/items/PopupUpgradeEquipment.h"

using namespace Hands;

namespace Errands {
namespace {
constexpr int slots = GameConst::CharacterMaxEquipmentSlot;
constexpr double newKey = 0.6;  // one that takes another's place answers only after a pause

CharacterPanel& HeroScreen() { return *CharacterPanel::instance; }
InventoryPanel& Bag() { return *HeroScreen().inventoryPanel; }

// Curve hears of a raise only after the press went through. The pause is just `held`, so a caller
// that reads the result at once must wait longer, as BuySpecials does.
Routine Raise(Ref<Button> button) {
    co_await Press(button, held);
    Curve::NoteRaise();
}

// If the hero screen shows already, going back to one open frame closes what lies on top of it;
// otherwise the way leads through the battle. An empty page leaves the tab as it is.
Routine Choose(AttributeContainer* hero, std::string page = "") {
    if (PlayerSight::Shown(*HeroScreen().object))
        co_await BackTo(1);
    else
        co_await Enter("Main/Row/Heroes");
    if (HeroScreen().currentAttr.Get() != hero)
        co_await Press(HeroScreen().FindButton(hero->UniqueId())->button);
    if (!page.empty())
        co_await Press("//Pages/TabButtons/" + page, held);
}

// --- equipment

// What a kind of piece is worth to a hero, whatever its level.
double Worth(const EquipmentInfo* piece, const AttributeContainer& hero) {
    if (!piece)
        return 0;
    const EquipmentCsvData& row = *piece->csvData;
    // Only the attack of the hero's own type counts. For a physical hero, 100 physical attack, 200
    // life and armors of 10 and 20 give 150 + 20 + 15 = 185.
    bool physical = hero.csvData->attackType == AttackType::physical;
    return 1.5 * (physical ? row.physicalAttack : row.magicalAttack) + 0.1 * row.life +
           0.5 * (row.physicalArmor + row.magicalArmor);
}

// A new piece starts at level 1, so it has to be clearly better.
EquipmentInfo* BetterPiece(const AttributeContainer& hero, int slot) {
    EquipmentInfo* best = nullptr;
    // The bar rises to each piece that clears it. With 100 worn, a spare of 120 fails, 130 passes,
    // and 140 then replaces it. An empty slot is worth 0, so there any piece with a worth passes.
    // Null means that nothing clears the bar.
    double most = 1.25 * Worth(hero.equippedEquipments[slot].get(), hero);
    for (EquipmentInfo* piece : SpareEquipments(Record()))
        if (int(piece->csvData->slot) == slot && Worth(piece, hero) > most)
            most = Worth(best = piece, hero);
    return best;
}

// The slot must be filled, which both callers check. The worn items are read only after Choose has
// finished, as it may have changed the hero.
Routine SelectWorn(AttributeContainer* hero, int slot) {
    co_await Choose(hero, "Equipment");
    if (Ref<Item> worn = Bag().equippedItems[size_t(slot)]; Bag().selectedItem.Get() != worn.Get())
        co_await Press(worn->button);
}

Routine MeltSpares() {
    co_await Choose(Team().front(), "Equipment");
    co_await Press(Bag().buttonSell);
    Ref<AlchemistInfoPanel> cauldron = &Shown<AlchemistInfoPanel>();
    for (Button* ranks :
         {cauldron->buttonSelectFD, cauldron->buttonSelectCB, cauldron->buttonSelectA})
        co_await Press(ranks);
    co_await Take(cauldron->buttonStart);
}

// A breakthrough is taken whatever the limit; only enchanting is held to it. At a limit of 200, a
// price of 201 is refused.
bool CanGrow(const EquipmentInfo& piece, int64_t mostIngots) {
    return EquipmentGrowth::CanBreakThrough(piece) ||
           (EquipmentGrowth::CanEnchant(piece) && piece.GetUpgradePrice() <= mostIngots);
}

bool DayAsksForReforge() {
    const QuestCsvData& quest = *QuestCsvData::dict.at("daily_modifyEquipment");
    return HasCleared(11100) && User::instance->GetQuestCount(quest.uniqueId) < quest.count;
}

// Extras are rolled at the piece's level, and fall behind as it grows.
bool WantsReforge(const EquipmentInfo& piece) {
    auto [stat, value] = *piece.csvData->valueDict.begin();
    double extra = piece.modifies.empty() ? 0 : piece.modifies.front();
    // Quests waive the level and the purse, but not CanReforge. Without them, a piece of level 10
    // with a value of 200 is reforged while its extra is below 30, and at a price of 100 only with
    // more than 2000 ingots.
    return EquipmentGrowth::CanReforge(piece) &&
           (MainQuestAsksFor(QuestMission::modifyEquipment) || DayAsksForReforge() ||
            (piece.level >= 10 && Record().ingot > 20 * piece.GetModifyPrice() &&
             extra < 0.15 * piece.GetEquipmentValue(stat, piece.level, false)));
}

// --- gold

int64_t PriceOfLevel(const AttributeContainer* hero) {
    // At the cap the price is the largest number, so such a hero doesn't set the yardstick while
    // another can still grow.
    return hero->Level() < User::instance->GetMaxLevel() ? hero->characterInfo->GetNeedExp()
                                                         : INT64_MAX;
}

// The team's levels come first. What else gold buys may cost a share of the cheapest of them, or
// of the purse while they are at their cap. Research and the bench each stop at a share of the
// purse as well: once a newcomer has caught up, they would else take the gold of two nights.
double Yardstick() {
    int64_t cheapest = INT64_MAX;
    for (AttributeContainer* hero : Team())
        cheapest = std::min(cheapest, PriceOfLevel(hero));
    // Team levels for 500 and 800 gold give 500. With the whole team at the cap no real price was
    // found, and the purse stands in.
    return double(cheapest == INT64_MAX ? Record().gold : cheapest);
}

Routine RaiseLevels(AttributeContainer* hero, double mostGold) {
    // The limit stays, but the price is read again before each press, as it depends on the level.
    // A hero who can't rise is not even opened.
    while (HeroGrowth::CanLevelUp(*hero->characterInfo) && double(PriceOfLevel(hero)) <= mostGold) {
        if (!PlayerSight::Shown(*HeroScreen().object) || HeroScreen().currentAttr.Get() != hero)
            co_await Choose(hero);
        co_await Raise(HeroGrowth::UsesSecondButton(hero->Level()) ? HeroScreen().buttonLevelUp2
                                                                   : HeroScreen().buttonLevelUp);
    }
}

Routine ResearchForGold() {
    const double forHeroes = 0.6 * double(Record().gold);
    co_await Press("//ResearchFrame/Content/TabButtons/Normal");
    while (true) {
        Ref<CharacterUpgradeItem> cheapest;
        for (CharacterUpgradeItem* line : AllShown<CharacterUpgradeItem>())
            if (line->IsNotice() &&
                (!cheapest || line->GetUpgradePrice().second < cheapest->GetUpgradePrice().second))
                cheapest = line;
        // With 10000 gold at the start and a cheapest team level of 1000, a line may cost up to
        // 500, and buying stops once less than 6000 is left. A main quest that asks for research
        // lifts both limits, but not the need for a notice.
        if (!cheapest || ((double(cheapest->GetUpgradePrice().second) > 0.5 * Yardstick() ||
                           double(Record().gold) < forHeroes) &&
                          !MainQuestAsksFor(QuestMission::researchNormal)))
            co_return;
        co_await Raise(cheapest->buttonUpgrade);
    }
}

Routine ResearchHeroes() {
    for (Ref<ResearchHunterItem> line : AllShown<ResearchHunterItem>())
        while (line->IsNotice())
            co_await Raise(line->buttonResearch);
}

// Pieces that the next level won't need shorten the wait.
Routine ResearchDungeon(Ref<ResearchDungeonItem> line) {
    const User& user = *User::instance;
    const std::string id = line->csvData->uniqueId;
    // If finishing now takes 30 pieces and GetPrice(1) is 50, it is done from 80 pieces on.
    if (line->IsRunning()) {
        int64_t price = line->GetUpgradePrice().second;
        double haste =
            ResearchRules::CompleteNowPrice(user.GetResearchDungeonCompleteNowPriceUnit(id), price);
        if (user.GetNonEquipableEquipmentCount(id) >= haste + double(line->csvData->GetPrice(1)))
            co_await Take(line->buttonCompleteNow);
    }
    // Asked anew instead of with an else, so that a research just completed can be followed by the
    // next in the same visit. Take doesn't tell Curve, so the raise is noted by hand.
    if (!line->IsRunning() && line->IsNotice()) {
        co_await Take(line->buttonStart);
        Curve::NoteRaise();
    }
}

// --- ability coins and dark matter

AttributeContainer* Least(std::function<size_t(const CharacterInfo&)> measure) {
    // The first of equals wins. The team must not be empty, as the minimum of an empty range is
    // undefined.
    return std::ranges::min(Team(), {}, [&](auto* hero) { return measure(*hero->characterInfo); });
}

Routine RollAbilities() {
    while (true) {
        // Abilities fill up evenly this way. With 2, 1 and 3 of them, the second hero is next and
        // AbilityPrices[1] must be covered.
        AttributeContainer* hero = Least([](auto& info) { return info.abilities.size(); });
        if (Record().abilityCoin < GameConst::AbilityPrices[hero->characterInfo->abilities.size()])
            co_return;
        co_await Choose(hero, "Ability");
        co_await Take(HeroScreen().abilityPanel->buttonModify);
    }
}

Routine BuySpecials() {
    while (true) {
        AttributeContainer* hero = Least([](auto& info) { return info.GetTotalSpecialLevel(); });
        if (Record().darkMatter < SpecialPrices::Next(hero->characterInfo->GetTotalSpecialLevel()))
            co_return;
        // Enter would go back to the battle first, so an open research screen is kept between
        // purchases.
        if (!Sees("//ResearchFrame"))
            co_await Enter("Main/Row/Research");
        co_await Press("//ResearchFrame/Content/TabButtons/Special", held);
        for (Ref<CharacterButton> portrait : AllShown<CharacterButton>())
            if (portrait->attributeContainer.Get() == hero)
                co_await Press(portrait->button, held);
        Ref<CharacterSpecialPanel> panel = &Shown<CharacterSpecialPanel>();
        bool physical = hero->csvData->attackType == AttackType::physical;
        co_await Press(panel->characterSpecialItems[physical ? 0 : 1]->button, held);
        // If the dark matter is the same afterwards, the press bought nothing, and the loop would
        // go on choosing the same hero without end.
        int before = Record().darkMatter;
        co_await Raise(panel->buttonUpgrade);
        co_await Wait(glance);
        if (Record().darkMatter == before)
            co_return;
    }
}
}  // namespace

Routine Awaken() {
    constexpr int starLesson = 6;
    if (Record().guideQuestIdx <= starLesson)
        co_return;
    for (const Heroes& heroes : {Team(), Bench()})
        for (AttributeContainer* hero : heroes)
            while (HeroGrowth::CanRaiseStar(*hero->characterInfo)) {
                co_await Choose(hero);
                co_await Raise(HeroScreen().buttonUpgradeStar);
            }
}

Routine Equip() {
    // The bench is stripped first, so that its pieces can be offered to the team below.
    for (AttributeContainer* hero : Bench())
        for (int slot = 0; slot < slots; ++slot)
            if (hero->equippedEquipments[slot]) {
                co_await SelectWorn(hero, slot);
                co_await Press(Bag().buttonUnequip);
            }
    for (AttributeContainer* hero : Team())
        for (int slot = 0; slot < slots; ++slot)
            if (EquipmentInfo* piece = BetterPiece(*hero, slot)) {
                co_await Choose(hero, "Equipment");
                co_await Press(Bag().grid.CellOf(piece)->button);
                co_await Raise(Bag().buttonEquip);
            }
    // Spares are kept while the team has an empty place, since a newcomer may still wear them.
    if (Team().size() == GameConst::MaxTeamCharacterCount && SpareEquipments(Record()).size() >= 10)
        co_await MeltSpares();
}

// Evenly: no level may cost more than its share of the ingots.
Routine Enchant() {
    // Taken once, so that the share doesn't shrink from hero to hero. From 3000 ingots it is 200.
    // Once fewer than 800 are left, the quarter in the loop is smaller and takes over: 150 at 600.
    int64_t share = Record().ingot / 15;
    for (AttributeContainer* hero : Team())
        for (int slot = 0; slot < slots; ++slot) {
            auto piece = hero->equippedEquipments[slot];
            if (!piece || !(CanGrow(*piece, share) || WantsReforge(*piece)))
                continue;
            co_await SelectWorn(hero, slot);
            co_await Press(Bag().buttonUpgrade);
            Ref<PopupUpgradeEquipment> forge = Bag().popupUpgradeEquipment;
            while (CanGrow(*piece, std::min(share, Record().ingot / 4))) {
                bool isBreakthrough = forge->IsBreakthroughStep();
                if (isBreakthrough)
                    co_await Wait(newKey);
                co_await Raise(isBreakthrough ? forge->buttonBreakthroughExtraction
                                              : forge->buttonUpgrade);
            }
            // Asked again after the growth, which changes the level, the value and the ingots.
            if (WantsReforge(*piece))
                co_await Take(forge->buttonModify);
            co_await BackTo(0);
        }
}

Routine Research() {
    if (!HasCleared(10300))
        co_return;
    co_await Enter("Main/Row/Research");
    co_await Press("//ResearchFrame/Content/TabButtons/Dungeon");
    for (Ref<ResearchDungeonItem> line : AllShown<ResearchDungeonItem>())
        co_await ResearchDungeon(line);
    if (Sees("//ResearchFrame/Content/TabButtons/Hunter/Dot")) {
        co_await Press("//ResearchFrame/Content/TabButtons/Hunter");
        for (std::string kind : {"Levels", "Stars"})
            if (Sees("//Hunter/Kinds/" + kind + "/Dot")) {
                co_await Press("//Hunter/Kinds/" + kind);
                co_await ResearchHeroes();
            }
    }
    if (CharacterMonsterPanel::Instance->iconNoticeUpgradeAll->ActiveSelf()) {
        co_await Press("//ResearchFrame/Content/TabButtons/Monster");
        co_await Take(CharacterMonsterPanel::Instance->buttonUpgradeAll);
    }
    co_await ResearchForGold();
}

// The bench earns on adventures and counts for the research of heroes.
Routine LevelUp() {
    // The bench may use about a fifth of the gold, on levels that cost at most a twentieth of the
    // yardstick. From 10000 gold, no further hero is begun once 8000 or less is left.
    const double forTeam = 0.8 * double(Record().gold);
    for (AttributeContainer* hero : Bench())
        if (double(Record().gold) > forTeam)
            co_await RaiseLevels(hero, Yardstick() / 20);
    // Ends when the purse no longer exceeds the cheapest level, and also with the whole team at
    // the cap, where the yardstick equals the purse.
    while (Yardstick() < double(Record().gold)) {
        // With 10000 gold and a cheapest level of 100 the limit is 500, so a hero can climb
        // several levels in one visit. With a cheapest of 2000, the limit is 2000.
        double mostGold = std::max(Yardstick(), double(Record().gold) / 20);
        for (AttributeContainer* hero : Team())
            co_await RaiseLevels(hero, mostGold);
    }
}

Routine Specialize() {
    if (!HasCleared(10300))
        co_return;
    co_await RollAbilities();
    co_await BuySpecials();
}
}  // namespace Errands
