#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

// Lineups of stages, dungeons and raids by name. The start-up does not load them yet; the stages of
// the game are those of ChapterCsvData.
class StageCsvData {
public:
    FIELDS(StageCsvData, uniqueId, title, level, backgroundId, monsterId1, monsterGrade1,
           monsterId2, monsterGrade2, monsterId3, monsterGrade3, bossId1, bossId2, bossId3)
    ENUM_MEMBER(Type, stage, dungeon, mine, boss, pvp)

    struct GradeData {
        std::string uniqueId;  // of a monster
        float grade = 0;       // multiplies it
    };
    using Lineup = std::vector<GradeData>;
    struct SimpleRewardData {
        std::string uniqueId;
        int count = 0;
    };

    std::string uniqueId, title;
    int level = 0;
    Type type = Type::stage;
    std::string backgroundId;
    std::string monsterId1, monsterId2, monsterId3;
    float monsterGrade1 = 0, monsterGrade2 = 0, monsterGrade3 = 0;
    std::string bossId1, bossId2, bossId3;
    int idx = 0;
    // Stages of the glassland share one lineup of spirits.
    std::shared_ptr<Lineup> runMonsters, runBossMonsters;

    static inline OrderedMap<std::string, std::vector<StageCsvData*>> dict;
    static inline std::vector<StageCsvData*> dungeonList, raidList;
    static inline std::vector<StageCsvData*> mainStageList;  // by level
    static inline std::shared_ptr<Lineup> spiritMonsters, spiritBossMonsters;

    std::string GetTitle() const;
    std::string GetDesc() const { return {}; }

    static void StaticInit();
    static bool Load();

private:
    void SetLineup(Type newType, int place);
};
