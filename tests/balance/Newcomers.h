#pragma once

#include "engine/loop/Routine.h"

// Two newcomers who aren't sensible yet. Both do what the guide says as soon as it speaks.
namespace Newcomers {
// What the lessons have taught so far, and no other door.
Routine Obey();

// Whatever comes to mind: other doors, gems spent on pulls, rewards claimed before anybody speaks
// of them, and now and then a fight that cannot be won.
void BeCurious(unsigned seed);
Routine Explore();

// From now on it is a logged error when a lesson still waits a whole stage later.
void WatchGuide();
}  // namespace Newcomers
