/*
 * Makes the horizontal axis, 0, the main one of the linear layout.
 */
#include "engine/ui/HorizontalLayoutGroup.h"

REGISTER_COMPONENT(HorizontalLayoutGroup)

int HorizontalLayoutGroup::MainAxis() const { return 0; }
