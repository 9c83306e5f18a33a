/*
 * Registers the component; its behaviour is all in the header.
 */
#include "app/GameManager.h"

REGISTER_COMPONENT(GameManager)
