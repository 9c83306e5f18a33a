/*
 * Makes the linear layout of the base class run along axis 1, the vertical one.
 */
#include "engine/ui/VerticalLayoutGroup.h"

REGISTER_COMPONENT(VerticalLayoutGroup)

int VerticalLayoutGroup::MainAxis() const { return 1; }
