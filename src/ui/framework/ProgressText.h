#pragma once

#include "ui/framework/LocalizeString.h"

// "1,234/2,400": what the player has of what it takes, grouped like every other count.
inline std::string ProgressText(int have, int need) {
    return ToStringLC(have, "N0") + "/" + ToStringLC(need, "N0");
}
