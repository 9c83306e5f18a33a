#pragma once

#include "engine/base/Fields.h"

// The level of one upgrade of the account.
struct UpgradeInfo {
    FIELDS(UpgradeInfo, level)
    int level = 0;
};
