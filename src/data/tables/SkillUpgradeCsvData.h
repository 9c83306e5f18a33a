#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/collections/OrderedMap.h"

// How much each kind of skill upgrade multiplies, by level. The start-up does not load it yet.
class SkillUpgradeCsvData {
public:
    using Values = OrderedMap<std::string, std::vector<float>>;

    static inline Values dict;  // by the name of a SkillUpgradeType

    // A column a kind, a line a level. The last line of the sheet is a note of its authors.
    static std::pair<bool, Values> ReadSkillUpgrade(const std::string& file, int headerLineIdx = 0);

    static void StaticInit() { dict.clear(); }
    static bool Load();
};
