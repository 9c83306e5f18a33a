/*
 * Registers the component, which holds settings only and does no sizing itself.
 */
#include "engine/ui/ContentSizeFitter.h"

REGISTER_COMPONENT(ContentSizeFitter)
