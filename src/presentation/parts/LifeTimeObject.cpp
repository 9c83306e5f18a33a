#include "presentation/parts/LifeTimeObject.h"
