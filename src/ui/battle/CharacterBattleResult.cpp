/*
 * Registers a component that only holds references to widgets.
 */
#include "ui/battle/CharacterBattleResult.h"

REGISTER_COMPONENT(CharacterBattleResult)
