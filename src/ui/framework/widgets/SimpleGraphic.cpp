/*
 * Registers the textured rectangle, whose drawing stands in its header.
 */
#include "ui/framework/widgets/SimpleGraphic.h"

REGISTER_COMPONENT(SimpleGraphic)
