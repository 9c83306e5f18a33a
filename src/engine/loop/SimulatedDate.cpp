/*
 * Carries the clock's seconds from one run to the next through a file in the data folder; without
 * a readable file the count starts at zero.
 */
#include "engine/loop/SimulatedDate.h"

#include <cstdlib>
#include <string>

#include "engine/loop/Clock.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"

namespace {
std::filesystem::path File() { return DataFolder::Path() / "simulated-seconds"; }
}  // namespace

void SimulatedDate::Restore() { skipped = std::atof(ReadWholeFile(File()).value_or("0").c_str()); }

void SimulatedDate::Keep() {
    WriteWholeFile(File(), std::to_string(skipped + Clock::RealTime()), true);
}
