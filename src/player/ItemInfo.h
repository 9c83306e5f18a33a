#pragma once

#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/AttributeType.h"

// An item with stats of its own, as a battle of teams would pay it.
struct ItemInfo {
    int level = 0, grade = 0;
    OrderedMap<AttributeType, double> attributes;
    int upgrade = 0, equipIdx = 0, enchant = 0, idx = 0;
    int equippedMyCharacterIdx = -1;
    std::vector<double> attributeValues;  // one for each of `attributes`, as upgraded

    void AddUpgrade(int value) { upgrade += value; }
    double GetValue(int i) const { return attributeValues.at(size_t(i)); }
};
