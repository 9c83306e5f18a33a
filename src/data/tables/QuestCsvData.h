#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/AttributeType.h"
#include "data/enums/QuestMission.h"
#include "data/enums/ServerEventType.h"
#include "data/enums/ValueType.h"
#include "engine/base/Fields.h"

// A goal of any kind: the main line, daily and repeated quests, passes, attendance, titles.
class QuestCsvData {
public:
    FIELDS(QuestCsvData, uniqueId, desc, type, subType, mission, saveBeforeIng, targetValue, count,
           rewardType, amount, rewardId, title, statDesc1, stat1, stat1Value, stat1ValueType,
           maxLevel, missionNum, missionSubNum, missionId, needChapterNum, rewardTime, needQuest,
           modStartCount, needEvent, dayReset, needSevenDayNum, checkLogin, needRewardDay)
    using Type = QuestType;
    using SubType = QuestSubType;
    using Mission = QuestMission;

    std::string uniqueId, uniqueIdStr;
    int typeIdx = 0;            // place within its type
    std::string desc, descOri;  // shown, and the key it came from
    Type type = Type::main;
    SubType subType = SubType::none;
    Mission mission = Mission::none;
    bool saveBeforeIng = false;  // of the main line: counts before its turn comes
    int targetValue = 0;
    int count = 0;
    VEKReward::Type rewardType{};
    int amount = 0;
    std::string rewardId;
    std::string title, titleOri;
    std::string statDesc1;
    AttributeType stat1 = AttributeType::none;
    double stat1Value = 0;
    ValueType stat1ValueType = ValueType::Base;
    int maxLevel = 0;
    int missionNum = 0, missionSubNum = 0;  // qualify the mission: a stage, a rank letter
    std::string missionId;                  // only progress for this id counts
    int needChapterNum = 0;
    int rewardTime = 0;
    std::string needQuest;
    int modStartCount = 0;
    ServerEventType needEvent = ServerEventType::none;
    bool dayReset = false;
    int needSevenDayNum = 0;
    bool checkLogin = false;
    int needRewardDay = 0;
    VEKReward reward;

    static inline OrderedMap<std::string, QuestCsvData*> dict;
    static inline OrderedMap<Mission, std::vector<QuestCsvData*>> missionListDict;
    static inline OrderedMap<Type, std::vector<QuestCsvData*>> typeListDict;

    // The target of a repeated quest at its level.
    int GetCount(int level) const { return modStartCount + level * count; }

    static void StaticInit();
    static bool Load();
    // Puts stage names, costumes and rank letters into the texts; the chapter table calls it.
    static void FillDescriptions();
    // Derives the texts again for the current language.
    static void ReloadDesc();

private:
    void SetDesc();
};
