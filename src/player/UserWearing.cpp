// Who wears which item, and what a change does to the hero's stats.

#include <algorithm>
#include <climits>

#include "battle/skills/Skill.h"
#include "battle/units/SkillUser.h"
#include "core/math/Saturating.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "player/Wardrobe.h"

using enum AttributeType;
using StatMap = OrderedMap<AttributeType, double>;

namespace {
// Main stats add up, all others multiply.
double Neutral(AttributeType stat) { return AttributeContainer::IsMainStat(stat) ? 0 : 1; }

// Null items are skipped, so callers may pass empty slots as they are. Main stats of 10 and 15
// give 25, while other stats of 1.1 and 1.2 give 1.32.
StatMap CombinedStats(const User::ThreeItems& items, bool onlyMainStat) {
    StatMap stats;
    for (const EquipmentInfo* item : items) {
        if (!item)
            continue;
        for (AttributeType stat : item->csvData->valueDict.Keys()) {
            bool isMain = AttributeContainer::IsMainStat(stat);
            if (onlyMainStat && !isMain)
                continue;
            // The first piece with a stat starts from the neutral value; starting a product from 0
            // would wipe it out.
            double before = stats.contains(stat) ? stats[stat] : Neutral(stat);
            double value = item->GetEquipmentValue(stat, item->level, true);
            stats[stat] = isMain ? before + value : before * value;
        }
    }
    return stats;
}

// What a hero looks for in its weapon, armour and accessory, the most wanted stat first.
using Wish = std::array<AttributeType, 3>;
// The outer array is indexed by slot: weapon, armour, accessory. A hero whose rule is none gets no
// wishes at all, which callers must check before they index.
std::optional<std::array<Wish, 3>> WishesOf(const AttributeContainer& hero) {
    auto wish = [](AttributeType first, AttributeType second = none, AttributeType third = none) {
        return Wish{first, second, third};
    };
    // Weapon and accessory serve the same end.
    auto attacker = [&](AttributeType first, AttributeType second, AttributeType fromArmor) {
        return std::array{wish(first, second), wish(fromArmor), wish(first, second)};
    };
    bool magical = hero.csvData->attackType == AttackType::magical;
    switch (hero.csvData->rule) {
        case CharacterCsvData::Rule::tanker:
            return std::array{wish(receivedDamage, magical ? magicalDamage : meleeDamage),
                              wish(receivedDamage, magical ? magicalAttack : physicalAttack),
                              wish(receivedDamage, magical ? magicalDamage : meleeDamage,
                                   magical ? magicalDamage : rangeDamage)};
        case CharacterCsvData::Rule::healer:
            return attacker(healBonus, magicalDamage, magicalAttack);
        case CharacterCsvData::Rule::dealer: {
            // Dealers with any attack type but physical share the magical wishes.
            if (hero.csvData->attackType != AttackType::physical)
                return attacker(magicalDamage, healBonus, magicalAttack);
            // The skill in place 0 decides between melee and ranged wishes; a hero without one
            // counts as ranged.
            const Skill* basic = hero.skillUser->skillContainer.At(0);
            return basic && basic->rangeType == RangeType::Melee
                       ? attacker(meleeDamage, rangeDamage, physicalAttack)
                       : attacker(rangeDamage, meleeDamage, physicalAttack);
        }
        case CharacterCsvData::Rule::none:
            break;
    }
    return {};
}

// How well a piece answers a wish; of two, the greater one is better. The first wished stat that
// the piece has decides by its value in the table, then the level. Without any of them its letter
// counts.
struct Fitness {
    int order = 0;
    float value = 0;
    int level = 0;
    auto operator<=>(const Fitness&) const = default;
};

// The order is 0 if the piece has the first wished stat, -1 for the second, -2 for the third and
// -3 for none. As it is compared first, a weak piece with the first stat still beats a strong one
// that has just the second.
Fitness FitnessOf(const EquipmentInfo& item, const Wish& wish) {
    const EquipmentCsvData& row = *item.csvData;
    auto stat = std::ranges::find_if(wish, [&](auto s) { return row.valueDict.contains(s); });
    int order = int(wish.begin() - stat);
    if (stat == wish.end())
        return {order, float(row.subRankIdx), 0};
    float value = row.valueDict.at(*stat);
    // For stats where less is better the sign is turned, so that 0.8 beats 0.9 because -0.8 is
    // greater than -0.9.
    return {order, AttributeContainer::IsOneBaseReduceAttribute(*stat) ? -value : value,
            item.level};
}

// What lies in the bag, answers the wish better than `most` and is welcome.
template <class Welcome>
EquipmentInfo* BestSpare(const UserInfo& player, EquipmentCsvData::Slot slot, const Wish& wish,
                         Fitness most, Welcome&& isWelcome) {
    EquipmentInfo* best = nullptr;
    for (const auto& item : player.equipments) {
        const EquipmentCsvData& row = *item->csvData;
        // A piece with a characterIdx above 0 is on a hero already and does not count as spare.
        if (!row.IsEquipable() || item->count <= 0 || item->characterIdx > 0 || row.slot != slot)
            continue;
        // The fitness is tested first, so the welcome, which may mean a whole power calculation,
        // is asked only of pieces that would win. A piece turned away does not raise the bar for
        // those after it, and of equal ones the first stays.
        if (Fitness fitness = FitnessOf(*item, wish); fitness > most && isWelcome(*item)) {
            most = fitness;
            best = item.get();
        }
    }
    return best;
}

// How far a spare piece can be raised by what the player has and what melting the worn one brings.
int LevelPaidBy(const EquipmentInfo& worn, const EquipmentInfo& spare, const UserInfo& player) {
    const std::string& letter = spare.csvData->subRank;
    const std::vector<int64_t>& sums = EquipmentCsvData::subRankTotalSellPrice.at(letter);
    auto [ingots, stones] = worn.GetSellPrice();
    // The spare's own level is credited with what it has cost so far, because sums holds totals
    // from the start and not prices per step.
    ingots = SaturatedSum(player.ingot, ingots + sums.at(spare.level));
    // Finds the first total beyond the budget; the level before it is the last one paid for. With
    // sums of 0, 10, 30 and 60 and 35 ingots that is index 3, so level 2. The sums must ascend,
    // and the worn piece's level caps the result.
    auto tooDear = std::ranges::upper_bound(sums, ingots);
    int level = std::min(worn.level, int(tooDear - sums.begin()) - 1);
    int64_t left = int64_t(stones) + player.extraction;
    // Each limit on the way costs stones once. From a limit of 10 to level 25 the limits 10 and 20
    // are paid; if the stones run out at the second, the piece stops at 20.
    for (int limit = spare.GetBreakthroughMaxLevel(); limit < level; limit += 10) {
        left -= EquipmentCsvData::GetEquipmentBreakthroughPrice(letter, limit);
        if (left < 0)
            return limit;
    }
    // A spare that is already above the worn piece's level keeps its own.
    return std::max(level, spare.level);
}
}  // namespace

void User::AnnounceWearing(const AttributeContainer& attr, EquipmentInfo& item, bool equipped) {
    userInfo->unequippedCount = -1;
    eventChangeEquipOrUnEquip(item, attr.characterInfo->characterIdx, equipped);
    SaveItem("eu_", item);
    SavePort::setRemainSaveTime(0.01f);
}

// Returns the code of the hero's own EquipEquipment, where a negative one means that the item was
// not put on. The piece that had to make room is announced before the new one.
int User::PutOn(AttributeContainer& attr, EquipmentInfo& item) {
    AttributeContainer* wearer = GetAttrByCharacterIdx(item.characterIdx);
    std::shared_ptr<EquipmentInfo> taken;
    if (wearer && wearer != &attr && attr.characterInfo->characterIdx != 0 && attr.Grade() != 0)
        TakeOff(*wearer, item);  // no item counts for two heroes
    // The shared pointer is fetched from the bag by myIdx, so the item must be the one stored
    // there.
    int code = attr.EquipEquipment(userInfo->equipments.at(item.myIdx), taken);
    if (taken)
        AnnounceWearing(attr, *taken, false);
    if (code >= 0)
        AnnounceWearing(attr, item, true);
    return code;
}

int User::TakeOff(AttributeContainer& attr, EquipmentInfo& item) {
    int code = attr.UnequipEquipment(item);
    if (code >= 0)
        AnnounceWearing(attr, item, false);
    return code;
}

// The old stats have to be noted before PutOn, since the slot holds the new piece afterwards. A
// worn piece below level 1 counts as none.
int User::EquipEquipment(AttributeContainer& attr, EquipmentInfo& item) {
    const EquipmentInfo* worn = attr.equippedEquipments[int(item.csvData->slot)].get();
    SetPrevStats(&item, worn && worn->level >= 1 ? worn : nullptr, false);
    int code = PutOn(attr, item);
    userInfo->unequippedCount = -1;
    SetNextStats(attr, &item);
    return code;
}

// Gives the item's index on success and a negative code on failure; in that case no change of
// stats is reported.
int User::UnequipEquipment(AttributeContainer& attr, EquipmentInfo& item) {
    SetPrevStats(nullptr, &item, false);
    if (int code = TakeOff(attr, item); code < 0)
        return code;
    SetNextStats(attr, nullptr);
    return item.myIdx;
}

bool User::UnequipEquipmentAll(AttributeContainer& attr) {
    // A copy, because TakeOff changes the hero's own slots while the loop runs.
    auto worn = attr.equippedEquipments;
    SetPrev3Stats({worn[0].get(), worn[1].get(), worn[2].get()}, false);
    for (const auto& item : worn)
        if (item)
            TakeOff(attr, *item);
    SetNextStats(attr, nullptr);
    return true;
}

// Fills empty slots and leaves worn pieces alone. That is why the stats of the chosen pieces are
// the whole change, with nothing to subtract.
bool User::AutoEquipEquipment(AttributeContainer& attr) {
    ThreeItems chosen{};
    SetPrev3Stats({}, false);
    auto wishes = WishesOf(attr);
    for (int slot = 0; wishes && slot < 3; ++slot) {
        if (attr.equippedEquipments[slot])
            continue;
        auto [first, second, third] = (*wishes)[slot];
        EquipmentInfo* item =
            GetEquipableBestEquipment(EquipmentCsvData::Slot(slot), first, second, third);
        // A piece the hero could not put on stays out of the report.
        if (item && PutOn(attr, *item) >= 0)
            chosen[slot] = item;
    }
    SetNext3Stats(attr, chosen, false);
    return true;
}

EquipmentInfo* User::GetEquipableBestEquipment(EquipmentCsvData::Slot slot, AttributeType needStat1,
                                               AttributeType needStat2,
                                               AttributeType needStat3) const {
    // The bar handed to BestSpare is what FitnessOf gives a piece without any wished stat and with
    // letter index 0. As a piece must be greater, index 0 fails and index 1 passes.
    const Wish wish{needStat1, needStat2, needStat3};
    // The lowest letter is never worn for its letter.
    return BestSpare(*userInfo, slot, wish, {-int(wish.size()), 0, 0}, [](auto&) { return true; });
}

EquipmentInfo* Wardrobe::BetterPiece(AttributeContainer& hero, EquipmentCsvData::Slot slot) {
    const EquipmentInfo* worn = hero.equippedEquipments[size_t(slot)].get();
    auto wishes = WishesOf(hero);
    // An empty slot gives null too: there is nothing to compare with, and filling it is the work
    // of AutoEquipEquipment.
    if (!worn || !wishes)
        return nullptr;
    const Wish& wish = (*wishes)[size_t(slot)];
    Fitness had = FitnessOf(*worn, wish);
    // With the highest level possible, a spare of equal order and value cannot win by its level.
    had.level = INT_MAX;  // of one kind, the worn one can grow as well
    const UserInfo& player = *User::instance->userInfo;
    const double power = hero.GetPower();
    return BestSpare(player, slot, wish, had, [&](const EquipmentInfo& spare) {
        // A lower letter loses more of all other stats than it wins in the wished one.
        if (spare.csvData->subRankIdx < worn->csvData->subRankIdx)
            return false;
        // Raised as a copy, so the piece in the bag keeps its real level.
        EquipmentInfo grown = spare;
        grown.level = LevelPaidBy(*worn, spare, player);
        return hero.GetPowerWith(grown) > power;
    });
}

// Leaves one entry for each stat that either piece has. Those of the next piece start neutral and
// those of the previous one then overwrite them, so SetNextStats finds a value to compare with for
// both gains and losses.
void User::SetPrevStats(const EquipmentInfo* next, const EquipmentInfo* prev, bool onlyMainStat) {
    tempStatDict = CombinedStats({next}, onlyMainStat);
    for (auto& [stat, value] : tempStatDict)
        value = Neutral(stat);
    for (auto [stat, value] : CombinedStats({prev}, onlyMainStat))
        tempStatDict[stat] = value;
}

// Must follow SetPrevStats, whose entries it walks. A main stat going from 100 to 130 is reported
// as 30, a factor going from 1.2 to 1.5 as 1.25. Without a next piece they become -100 and 1 /
// 1.2.
void User::SetNextStats(AttributeContainer& attr, const EquipmentInfo* next) {
    changeStatDict.clear();
    for (auto [stat, before] : tempStatDict) {
        double after = next ? next->GetEquipmentValue(stat, next->level, true) : 0;
        changeStatDict[stat] = AttributeContainer::IsMainStat(stat)
                                   ? after - before
                                   : (after == 0 ? 1 : after) / before;
    }
    ReportChangeStats(attr);
}

void User::SetPrev3Stats(const ThreeItems& prev, bool onlyMainStat) {
    tempStatDict = CombinedStats(prev, onlyMainStat);
}

// Reports the new pieces' stats in full and does not look at tempStatDict, so it suits slots that
// were empty before.
void User::SetNext3Stats(AttributeContainer& attr, const ThreeItems& next, bool onlyMainStat) {
    changeStatDict = CombinedStats(next, onlyMainStat);
    ReportChangeStats(attr);
}

void User::ReportChangeStats(AttributeContainer& attr) {
    ChangeStat({changeStatDict.begin(), changeStatDict.end()}, attr, nullptr);
}
