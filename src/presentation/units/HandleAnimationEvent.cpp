#include "presentation/units/HandleAnimationEvent.h"
