#pragma once

#include <string>

#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// A summon banner on which two heroes appear more often.
struct PickUpInfo {
    FIELDS(PickUpInfo, uniqueId1, uniqueId2, untilDate)
    std::string uniqueId1, uniqueId2;
    DateTimeOffset untilDate;
};
