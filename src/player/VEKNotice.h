/*
 * Plain data for one notice: two texts, a frequency and an end date.
 */
#pragma once

#include <string>

#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// A notice that scrolls by.
struct VEKNotice {
    FIELDS(VEKNotice, message, message_en, frequency, untilDate)
    std::string message, message_en;
    float frequency = 0;
    DateTimeOffset untilDate;
};
