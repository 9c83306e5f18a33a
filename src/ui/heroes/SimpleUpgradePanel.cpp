#include "ui/heroes/SimpleUpgradePanel.h"

REGISTER_COMPONENT(SimpleUpgradePanel)
