#pragma once

#include <vector>

#include "engine/base/Fields.h"

// Every number that grows with a level. The place of a row is the level it describes.
class LevelCsvData {
public:
    FIELDS(LevelCsvData, monsterCount, level, needExp, breakthroughPrice, characterIncrease,
           monsterIncrease, mosterMoreLife, monsterGold, equipmentExp, researchIncrease,
           researchIncreaseAdd, equipmentExpCum)

    int monsterCount = 0;  // most monsters that one spawn point puts into a wave
    int level = 0;
    int64_t needExp = 0;           // to reach the next level; also the base of many prices
    double breakthroughPrice = 0;  // of equipment, read at a tenth of its level
    double characterIncrease = 0;
    double monsterIncrease = 0;
    double mosterMoreLife = 0;
    double monsterGold = 0;
    int64_t equipmentExp = 0;
    double researchIncrease = 0;
    double researchIncreaseAdd = 0;
    int64_t equipmentExpCum = 0;  // of all levels before this one

    static inline std::vector<LevelCsvData*> list;

    // Monsters grow without an end, the table does not: beyond it the last row counts.
    static const LevelCsvData& At(int level);

    static void StaticInit();
    static bool Load();
};
