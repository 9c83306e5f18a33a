#include "battle/stage/BattleCharacterItem.h"

REGISTER_COMPONENT(BattleCharacterItem)
