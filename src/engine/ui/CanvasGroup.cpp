/*
 * Registers the component; the canvas code reads its fields while walking the tree.
 */
#include "engine/ui/CanvasGroup.h"

REGISTER_COMPONENT(CanvasGroup)
