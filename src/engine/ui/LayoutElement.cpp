/*
 * Registers the component whose fields Layout::Wish reads as overrides.
 */
#include "engine/ui/LayoutElement.h"

REGISTER_COMPONENT(LayoutElement)
