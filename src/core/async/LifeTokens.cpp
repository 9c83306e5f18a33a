#include "core/async/LifeTokens.h"

REGISTER_COMPONENT(LifeTokens)
