/*
 * Registers the abstract NetworkView component, whose display methods a derived class has to
 * supply.
 */
#include "net/NetworkView.h"

REGISTER_COMPONENT(NetworkView)
