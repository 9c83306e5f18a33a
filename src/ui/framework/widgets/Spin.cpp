/*
 * Registers the turning component, whose motion stands in its header.
 */
#include "ui/framework/widgets/Spin.h"

REGISTER_COMPONENT(Spin)
