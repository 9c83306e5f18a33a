#pragma once

#include <functional>

class SetBonusCsvData;

// Where the screens of sets read and raise the level of a set. The player's record keeps none, so
// every set stands at 0 and stays there until somebody brings a store, as the gallery does. After
// `raise`, that store announces the change by User::EventChangeMySetBonuses.
struct SetBonusLevels {
    static std::function<int(const SetBonusCsvData&)> get;
    static std::function<void(const SetBonusCsvData&)> raise;
};
