/*
 * Supplies the default way to read and raise a set's level: reading asks the player's record and
 * raising does nothing.
 */
#include "ui/items/sets/SetBonusLevels.h"

#include "engine/base/ProgramLoad.h"
#include "player/User.h"

namespace {
int LevelInRecord(const SetBonusCsvData&) { return User::instance->GetSetBonusInfo(); }
void KeepNothing(const SetBonusCsvData&) {}

// Assigns both defaults again, which drops a store that was set before this runs.
const AtProgramLoad reset(100, [] {
    SetBonusLevels::get = LevelInRecord;
    SetBonusLevels::raise = KeepNothing;
});
}  // namespace

std::function<int(const SetBonusCsvData&)> SetBonusLevels::get = LevelInRecord;
std::function<void(const SetBonusCsvData&)> SetBonusLevels::raise = KeepNothing;
