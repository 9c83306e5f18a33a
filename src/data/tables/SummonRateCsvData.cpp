/*
 * Draws rank letters for summons and drops from tables of percentages. Load groups the rows by
 * type and gathers their numbered columns into vectors, which Draw picks through a member pointer.
 * Drops reuse the equipment summon table once the weapon summon level is high enough, and the drop
 * rates before that.
 */
#include "data/tables/SummonRateCsvData.h"

#include <algorithm>

#include "data/DataPorts.h"
#include "data/csv/CsvReader.h"

namespace {
std::string Draw(SummonRateCsvData::Type type, std::vector<float> SummonRateCsvData::* rates,
                 int index, Random& random) {
    // Adds up the chances until they pass the roll: with 50, 30 and 20, a roll of 65 passes at 80
    // and takes the second letter. A rate of 0 is never drawn.
    float roll = random.Range(0.f, 100.f), sum = 0;
    for (auto& [subRank, row] : SummonRateCsvData::typeDictDict.at(type)) {
        sum += (row->*rates).at(index);
        if (roll < sum)
            return subRank;
    }
    // Reached when the roll is not below the sum of all rates.
    return "F";
}
}  // namespace

std::string SummonRateCsvData::GetSummonSubRank(Type type, int summonIdx, Random& random) {
    return Draw(type, &SummonRateCsvData::summonRates, summonIdx, random);
}

float SummonRateCsvData::GetSummonSubRankRate(Type type, const std::string& subRank,
                                              int summonIdx) {
    SummonRateCsvData** row = typeDictDict.at(type).Find(subRank);
    return row ? (*row)->summonRates.at(summonIdx) : 0;
}

std::string SummonRateCsvData::GetDropSubRank(Type type, int monsterType) {
    int level = DataPorts::weaponSummonLevel();
    // At level 10 the classes 2, 1 and 0 give the indexes 9, 8 and 6.
    int index = monsterType == 2   ? std::min(16, level - 1)
                : monsterType == 1 ? std::min(13, level - 2)
                : monsterType == 0 ? std::min(11, level - 4)
                                   : -2;
    if (index >= 0)
        return GetSummonSubRank(Type::equipment, index);
    // Class 0 at level 3 has index -1 and uses dropRate2; at level 2 or below it uses dropRate1.
    return Draw(type, &SummonRateCsvData::dropRates, std::max(0, index + 2), Random::rules);
}

void SummonRateCsvData::StaticInit() { typeDictDict.clear(); }

bool SummonRateCsvData::Load() {
    typeDictDict.clear();
    OrderedMap<Type, std::vector<SummonRateCsvData*>> rows;
    bool read = CsvReader::ReadEnumListObject(rows, "type", "Tables/Brannic - Summon");
    for (auto& [type, list] : rows)
        for (SummonRateCsvData* row : list) {
            typeDictDict[type].Add(row->subRank, row);
            row->dropRates = {row->dropRate1, row->dropRate2};
            row->summonRates = {
                row->summonRate1,  row->summonRate2,  row->summonRate3,  row->summonRate4,
                row->summonRate5,  row->summonRate6,  row->summonRate7,  row->summonRate8,
                row->summonRate9,  row->summonRate10, row->summonRate11, row->summonRate12,
                row->summonRate13, row->summonRate14, row->summonRate15, row->summonRate16,
                row->summonRate17, row->summonRate18, row->summonRate19, row->summonRate20};
            // Other types have 10 levels; cutting the rest makes a higher index throw instead of
            // reading a rate.
            if (type != Type::equipment)
                row->summonRates.resize(10);
        }
    return read;
}
