#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/enums/QuestMission.h"
#include "data/enums/RewardType.h"
#include "data/enums/SummonType.h"
#include "engine/base/Random.h"
#include "player/PickUpInfo.h"

class CharacterCsvData;
class EquipmentCsvData;

// How many results the three sizes of a pull have.
inline constexpr std::array summonCounts{1, 10, 50};

// What differs between the types of summons.
struct SummonKind {
    const char* field;        // ends the names of its level, experience and claims in the record
    const char* title;        // not yet translated
    const char* logName;      // how the log calls it
    RewardType box11, box34;  // what pays for 10 and for 50 results in the place of gems
    QuestMission mission;     // counted for each result

    static const SummonKind& Of(SummonType type);

    bool IsHeroes() const { return mission == QuestMission::summonCharacter; }
    std::string LevelKey() const { return std::string("summonLevel") + field; }
    std::string ExpKey() const { return std::string("summonExp") + field; }
    std::string RewardedKey() const { return std::string("summonRewarded") + field; }
    RewardType Box(int summonIdx) const;  // none for a single result

    // Levels go on rising, but chances and needs stay those of this one.
    int MaxLevel() const { return IsHeroes() ? 10 : 20; }
    int ShownLevel(int level) const;
    int NeedExp(int level) const;
    const std::array<int, 3>& Prices() const;
    const std::array<int, 3>& Mileages() const;
};

struct HeroPull {
    int count = 1, level = 1;
    bool first = false;  // a player's first pull has an "A" somewhere
    const PickUpInfo* pickUp = nullptr;
};

// `ceilingCount` counts the results since the last "A", and forces one when it is full.
std::vector<const CharacterCsvData*> DrawHeroes(const HeroPull& pull, int& ceilingCount,
                                                Random& random);
// Pieces of any slot, whichever summon it is.
std::vector<const EquipmentCsvData*> DrawEquipment(int count, int level, Random& random);

// The chance of a single hero or piece in percent, as the draws above give it.
float PublishedRate(const CharacterCsvData& hero, int level, const PickUpInfo* pickUp);
float PublishedRate(const EquipmentCsvData& piece, int level);
// The chance of all heroes of a rank letter together; and that of an "A" in the long run, with the
// forced ones.
float HeroLetterRate(const std::string& subRank, int level);
float RateOfAWithCeiling(int level);
// "2.59%", "0.162%" or "0%".
std::string SummonRateText(float rate);

// Rounded up; below 1 the banner has ended.
int PickUpDaysLeft(const PickUpInfo& banner, DateTimeOffset now);
