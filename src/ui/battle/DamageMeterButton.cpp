#include "ui/battle/DamageMeterButton.h"
