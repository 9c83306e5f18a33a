#pragma once

#include "engine/ui/Selectable.h"

// Moves from one control of the interface to the next with the Tab key, back with Shift.
namespace TabNavigation {

// The nearest control in that direction that can be used, as the screen shows them.
Selectable* Neighbour(const Selectable& from, Vec2 direction);
// Nothing happens without a selected control, unless the first one may be taken.
void Move(bool backwards, bool findFirstSelectable);

}  // namespace TabNavigation
