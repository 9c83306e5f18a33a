#include "battle/units/Effect.h"

REGISTER_COMPONENT(Effect)
