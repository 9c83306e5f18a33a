/*
 * Describes guild benefits, reachable as one list or grouped by type.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/AttributeType.h"
#include "data/enums/ValueType.h"
#include "engine/base/Fields.h"

// A benefit that a guild of some level can vote for.
class GuildBonusCsvData {
public:
    FIELDS(GuildBonusCsvData, level, type, desc, descGreenColored, descRedColored, stat1,
           stat1Value, stat1ValueType)

    int idx = 0;  // place within its type
    int level = 0, type = 0;
    // The table gives `desc` as a key, which Load replaces with the text in the current language.
    std::string desc, descGreenColored, descRedColored;
    AttributeType stat1 = AttributeType::none;
    double stat1Value = 0;
    ValueType stat1ValueType = ValueType::Base;

    static inline std::vector<GuildBonusCsvData*> list;
    // Holds the same pointers as `list`; a benefit stands at position `idx` of its type's vector.
    static inline OrderedMap<int, std::vector<GuildBonusCsvData*>> typeDictList;

    static void StaticInit();
    static bool Load();
};
