#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/BattleType.h"
#include "engine/base/Fields.h"

class CharacterCsvData;
class EquipmentCsvData;

// Where a teleport leads.
struct TeleportData {
    std::string teleportId;
    int teleportNum = 0;
};

// An item that may drop, and how many of it.
struct DropData {
    DropData(const std::string& equipmentId, float dropMin, float dropMax);  // an unknown id fails

    const EquipmentCsvData* csvData;
    float dropMin, dropMax;
};

// A place where battles happen: the village, a field stage, or a stage of a content mode.
class ChapterCsvData {
public:
    FIELDS(ChapterCsvData, uniqueId, chapter, num, chapterNum, name, needClearWave, rewardSkillId,
           rewardFragCount, rewardType1, rewardId1, rewardAmount1, rewardType2, rewardId2,
           rewardAmount2, rewardType3, rewardId3, rewardAmount3, rewardGoldFirst, prefab, mobId1,
           mobId2, mobId3, mobId4, bossMobId, mobLevel, needPower, recommendPower)

    // The first two stages of the field, where the guide leads.
    static constexpr int firstFieldNum = 10100, secondFieldNum = 10200;

    std::string uniqueId;
    int chapter = 0;     // 0 the village, 1 to 99 a field, above a content mode
    int num = 0;         // within its chapter
    int chapterNum = 0;  // unique; 100 is the village
    std::string name, shortName;
    int needClearWave = 0;
    std::string rewardSkillId;
    int rewardFragCount = 0;
    VEKReward::Type rewardType1{}, rewardType2{}, rewardType3{};
    std::string rewardId1, rewardId2, rewardId3;
    int rewardAmount1 = 0, rewardAmount2 = 0, rewardAmount3 = 0;
    std::vector<VEKReward> rewards;  // of the first clear
    double rewardGoldFirst = 0;
    std::string prefab;  // the scenery and its banner picture
    std::string mobId1, mobId2, mobId3, mobId4, bossMobId;
    int mobLevel = 0;
    double needPower = 0, recommendPower = 0;
    std::vector<VEKReward> dropDataLists;  // the kinds that drop, without amounts
    std::vector<CharacterCsvData*> monsterDatas;
    ChapterCsvData* prevData = nullptr;  // neighbours of a field stage
    ChapterCsvData* nextData = nullptr;

    static inline OrderedMap<std::string, ChapterCsvData*> dict;
    static inline OrderedMap<int, ChapterCsvData*> chapterNumDict;
    static inline OrderedMap<int, std::vector<ChapterCsvData*>> dictList;

    static bool IsChapterVillage(int chapterNum) { return chapterNum == 100; }
    bool IsChapterVillage() const { return chapter == 0; }
    bool IsChapterField() const { return chapter > 0 && chapter < 100; }
    bool IsChapterDungeon() const { return chapter > 99; }
    bool IsChapterArcade() const { return chapter == 100; }
    bool IsChapterVr() const { return chapter == 101; }
    bool IsChapterLabyrinth() const { return chapter == 102; }
    bool IsChapterDefense() const { return chapter == 103; }
    bool IsChapterWorldBoss() const { return chapter == 104; }
    bool IsChapterGuild() const { return chapter == 105; }
    bool IsChapterSatellite() const { return chapter == 106; }
    bool IsChapterGuildDefense() const { return chapter == 107; }
    // The last stage of a chapter.
    bool IsChapterBossField() const;
    bool IsChapterNonAuto() const { return IsChapterVillage() || IsChapterSemiAuto(); }
    bool IsChapterSemiAuto() const {
        return IsChapterDefense() || IsChapterWorldBoss() || IsChapterGuild() ||
               IsChapterGuildDefense();
    }

    BattleType GetBattleType() const;
    int GetMonsterLevel(int battleNum) const;
    int GetNeedClearWave() const;
    // What a team should bring to that battle of the stage.
    static double GetChapterPower(const ChapterCsvData& data, int battleNum);

    static void StaticInit();
    // Needs the levels, heroes, monsters, equipment and quests.
    static bool Load();

private:
    void SetNames(ChapterCsvData* previous);
    void SetPowers();
    void SetRewards();
};
