/*
 * Describes bonuses for complete sets: up to six pieces, two stats and a reward. The table names
 * pieces by id, and Load turns the ids into pointers. The same rows can be reached by id, in one
 * list or by type.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/AttributeType.h"
#include "data/enums/Rank.h"
#include "data/enums/ValueType.h"
#include "engine/base/Fields.h"

// Declared only, as this header holds nothing but pointers to these classes.
class EquipmentCsvData;
class SkillCsvData;

// A bonus for owning all pieces of a set. The start-up does not load set bonuses yet.
class SetBonusCsvData {
public:
    FIELDS(SetBonusCsvData, uniqueId, type, name, setId1, setId2, setId3, setId4, setId5, setId6,
           idx, rank, subRank, desc, descGreenColored, descRedColored, stat1, stat1Value,
           stat1ValueType, stat2, stat2Value, rewardType, rewardAmount)

    std::string uniqueId, type, name;
    // An empty id means that the set has no such piece.
    std::string setId1, setId2, setId3, setId4, setId5, setId6;
    // Each matches the `setId` of the same number and is null where that id is empty, so check
    // before use.
    EquipmentCsvData *equipmentCsvData1 = nullptr, *equipmentCsvData2 = nullptr,
                     *equipmentCsvData3 = nullptr, *equipmentCsvData4 = nullptr,
                     *equipmentCsvData5 = nullptr, *equipmentCsvData6 = nullptr;
    SkillCsvData *skillCsvData1 = nullptr, *skillCsvData2 = nullptr, *skillCsvData3 = nullptr,
                 *skillCsvData4 = nullptr, *skillCsvData5 = nullptr, *skillCsvData6 = nullptr;
    int idx = 0;
    Rank rank = Rank::common;
    std::string subRank;
    // Load translates `desc` and then overwrites the two coloured texts with versions made from
    // it.
    std::string desc, descGreenColored, descRedColored;
    AttributeType stat1 = AttributeType::none, stat2 = AttributeType::none;
    double stat1Value = 0, stat2Value = 0;
    ValueType stat1ValueType = ValueType::Base;
    VEKReward::Type rewardType{};
    int rewardAmount = 0;
    // Built by Load from `rewardType` and `rewardAmount`.
    VEKReward reward;

    static inline OrderedMap<std::string, SetBonusCsvData*> dict;
    static inline std::vector<SetBonusCsvData*> list;
    // Keyed by the text in `type`; holds the same pointers as `list`.
    static inline OrderedMap<std::string, std::vector<SetBonusCsvData*>> typeDictList;

    static void StaticInit();
    static bool Load();
};
