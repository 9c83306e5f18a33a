/*
 * Draws the results of summons and works out the chances that are shown for them. The draws and
 * the published rates share ColumnOf, the rate table and pickUpPercent but are written separately,
 * so a change to how a draw picks needs the same change in its rate. SummonKind supplies what
 * depends on the type, including the level at which both stop rising. Nothing is remembered
 * between calls: the ceiling count belongs to the caller, who passes it in and gets it back moved
 * on.
 */
#include "ui/summon/SummonRules.h"

#include <algorithm>
#include <cmath>

#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "ui/heroes/CharacterPanel.h"

namespace {
using Rates = SummonRateCsvData;

// So many of the "A" results under a banner become one of its two heroes.
constexpr float pickUpPercent = 80;

// Levels start at 1 and columns at 0. A hero level of 14 is held at 10 and reads column 9; level 0
// counts as 1 and reads column 0.
int ColumnOf(SummonType type, int level) { return SummonKind::Of(type).ShownLevel(level) - 1; }

template <class Row>
const Row* AnyOf(const std::vector<Row*>& rows, Random& random) {
    // With an empty list there is no index to give, and at() throws.
    return rows.at(size_t(random.Range(0, int(rows.size()))));
}
}  // namespace

const SummonKind& SummonKind::Of(SummonType type) {
    using enum RewardType;
    using Mission = QuestMission;
    // Read by the value of SummonType, so the rows must keep the order of that enum. Weapons,
    // armour and accessories share the same two boxes.
    static constexpr std::array<SummonKind, 5> kinds{{
        {"Character", "Brannic 영입", "영웅", summonBox11Character, summonBox34Character,
         Mission::summonCharacter},
        {"Weapon", "장비 소환", "무기", summonBox11Equipment, summonBox34Equipment,
         Mission::summonEquipmentSub2},
        {"Armor", "방어구 소환", "방어구", summonBox11Equipment, summonBox34Equipment,
         Mission::summonEquipmentSub3},
        {"Accessory", "장신구 소환", "장신구", summonBox11Equipment, summonBox34Equipment,
         Mission::summonEquipmentSub4},
        {"Drone", "드론 소환", "드론", summonBox11Drone, summonBox34Drone, Mission::summonDrone},
    }};
    return kinds.at(size_t(type));
}

RewardType SummonKind::Box(int summonIdx) const {
    return summonIdx == 0 ? RewardType::none : summonIdx == 1 ? box11 : box34;
}

int SummonKind::ShownLevel(int level) const { return std::clamp(level, 1, MaxLevel()); }

int SummonKind::NeedExp(int level) const {
    // These tables are read by the level itself, not by level - 1 as the rate columns are. Weapons
    // at level 25 read entry 20, so that entry must exist.
    size_t shown = size_t(ShownLevel(level));
    return IsHeroes() ? GameConst::SummonCharacterNeedExps[shown]
                      : GameConst::SummonEquipmentNeedExps[shown];
}

const std::array<int, 3>& SummonKind::Prices() const {
    return IsHeroes() ? GameConst::SummonCharacterPrices : GameConst::SummonEquipmentPrices;
}

const std::array<int, 3>& SummonKind::Mileages() const {
    return IsHeroes() ? GameConst::SummonRewardMileages2 : GameConst::SummonRewardMileages1;
}

std::vector<const CharacterCsvData*> DrawHeroes(const HeroPull& pull, int& ceilingCount,
                                                Random& random) {
    // One place of a first pull is chosen in advance, for 10 results one from 0 to 9. The -1 of
    // other pulls matches no i.
    int forced = pull.first ? random.Range(0, pull.count) : -1;
    int column = ColumnOf(SummonType::character, pull.level);
    std::vector<const CharacterCsvData*> heroes;
    for (int i = 0; i < pull.count; ++i) {
        // Were the maximum 100, a count of 99 misses would make the next result an "A". A forced
        // result draws no letter, so it also shifts the random numbers that follow.
        std::string subRank = i == forced || ceilingCount + 1 >= GameConst::MaxCeilingCount
                                  ? "A"
                                  : Rates::GetSummonSubRank(Rates::Type::character, column, random);
        ceilingCount = subRank == "A" ? 0 : ceilingCount + 1;
        // A forced "A" has this chance too. Without a banner no number is drawn here, so the same
        // seed goes another way with one.
        bool favoured = subRank == "A" && pull.pickUp && random.Range(0.f, 100.f) < pickUpPercent;
        const CharacterCsvData* hero = AnyOf(CharacterCsvData::subRankDictList.at(subRank), random);
        if (favoured) {
            const PickUpInfo& banner = *pull.pickUp;
            // A banner's empty place leaves the hero that was drawn.
            if (auto* row = CharacterCsvData::dict.Find(random.Range(0, 2) == 0 ? banner.uniqueId1
                                                                                : banner.uniqueId2))
                hero = *row;
        }
        heroes.push_back(hero);
    }
    return heroes;
}

std::vector<const EquipmentCsvData*> DrawEquipment(int count, int level, Random& random) {
    // Weapons stand for every summon that comes here, drones included: all but heroes have the
    // same 20 levels.
    int column = ColumnOf(SummonType::weapon, level);
    std::vector<const EquipmentCsvData*> pieces;
    for (int i = 0; i < count; ++i) {
        std::string subRank = Rates::GetSummonSubRank(Rates::Type::equipment, column, random);
        // Three slots, each as likely. PublishedRate divides by the number of slots in the table,
        // so the two must agree.
        auto& slot = EquipmentCsvData::subRankEquipmentListDict[size_t(random.Range(0, 3))];
        pieces.push_back(AnyOf(slot.at(subRank), random));
    }
    return pieces;
}

// With "A" at 2%, ten "A" heroes and both banner places filled, left is 0.2. A banner hero then
// has 2 * (0.4 + 0.02) = 0.84%, another "A" hero 2 * 0.02 = 0.04%, and all ten add up to 2% again.
float PublishedRate(const CharacterCsvData& hero, int level, const PickUpInfo* pickUp) {
    float rate = HeroLetterRate(hero.subRank, level);
    float count = float(CharacterCsvData::subRankDictList.at(hero.subRank).size());
    if (!pickUp || hero.subRank != "A")
        return rate / count;
    // What the banner's two places leave is shared by the whole list, their heroes included.
    float own = 0, left = 1;
    for (const std::string& uniqueId : {pickUp->uniqueId1, pickUp->uniqueId2})
        if (CharacterCsvData::dict.Find(uniqueId)) {
            left -= pickUpPercent / 200;
            own += uniqueId == hero.uniqueId ? pickUpPercent / 200 : 0;
        }
    return rate * (own + left / count);
}

// A letter at 6%, three slots and a list of four entries with the piece in it twice give 6 / 3 * 2
// / 4 = 1%. The list holds pointers and count compares addresses, so the piece must be the table's
// own row; a copy would come out as 0.
float PublishedRate(const EquipmentCsvData& piece, int level) {
    const auto& slots = EquipmentCsvData::subRankEquipmentListDict;
    // A staff stands in its slot's list twice.
    const auto& rivals = slots.at(size_t(piece.slot)).at(piece.subRank);
    return Rates::GetSummonSubRankRate(Rates::Type::equipment, piece.subRank,
                                       ColumnOf(SummonType::weapon, level)) /
           float(slots.size()) * float(std::ranges::count(rivals, &piece)) / float(rivals.size());
}

float HeroLetterRate(const std::string& subRank, int level) {
    return Rates::GetSummonSubRankRate(Rates::Type::character, subRank,
                                       ColumnOf(SummonType::character, level));
}

float RateOfAWithCeiling(int level) {
    // One "A" ends every run of results, and no run is longer than the ceiling.
    double miss = 1 - double(HeroLetterRate("A", level)) / 100, meanRun = 0;
    // The chance that a run gets past its first n results is miss to the power n, and these add up
    // to its mean length. At 50% and a ceiling of 3 that is 1 + 0.5 + 0.25 = 1.75, so about 57.1%.
    // At 0% only the forced ones remain, 100 divided by the ceiling.
    for (int result = 0; result < GameConst::MaxCeilingCount; ++result)
        meanRun += std::pow(miss, result);
    return float(100 / meanRun);
}

std::string SummonRateText(float rate) {
    return (rate == 0 ? "0" : CharacterPanel::ToStringForMultiplyForSummonInfo(rate)) + "%";
}

int PickUpDaysLeft(const PickUpInfo& banner, DateTimeOffset now) {
    // The cast cuts towards zero: 2.3 days give 3, exactly 2 give 2, and an hour past the end
    // gives 0. Less than a ten-thousandth of a day, about nine seconds, already counts as ended.
    return int((banner.untilDate - now).TotalDays() + .9999);
}
