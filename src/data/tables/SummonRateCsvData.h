#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"

// The chances of each rank letter in summons and drops, in percent.
class SummonRateCsvData {
public:
    FIELDS(SummonRateCsvData, type, subRank, dropRate1, dropRate2, summonRate1, summonRate2,
           summonRate3, summonRate4, summonRate5, summonRate6, summonRate7, summonRate8,
           summonRate9, summonRate10, summonRate11, summonRate12, summonRate13, summonRate14,
           summonRate15, summonRate16, summonRate17, summonRate18, summonRate19, summonRate20)
    ENUM_MEMBER(Type, equipment, character, drone)

    Type type = Type::equipment;
    std::string subRank;
    float dropRate1 = 0, dropRate2 = 0;
    float summonRate1 = 0, summonRate2 = 0, summonRate3 = 0, summonRate4 = 0, summonRate5 = 0,
          summonRate6 = 0, summonRate7 = 0, summonRate8 = 0, summonRate9 = 0, summonRate10 = 0,
          summonRate11 = 0, summonRate12 = 0, summonRate13 = 0, summonRate14 = 0, summonRate15 = 0,
          summonRate16 = 0, summonRate17 = 0, summonRate18 = 0, summonRate19 = 0, summonRate20 = 0;
    std::vector<float> dropRates;
    std::vector<float> summonRates;  // by summon level - 1

    static inline OrderedMap<Type, OrderedMap<std::string, SummonRateCsvData*>> typeDictDict;

    static std::string GetSummonSubRank(Type type, int summonIdx, Random& random = Random::rules);
    static float GetSummonSubRankRate(Type type, const std::string& subRank, int summonIdx);
    // Draws the letter of equipment that a monster drops; better classes of monsters (0, 1, 2)
    // draw as a higher weapon summon level would.
    static std::string GetDropSubRank(Type type, int monsterType);

    static void StaticInit();
    static bool Load();
};
