#include "presentation/units/AnimationRotation.h"
