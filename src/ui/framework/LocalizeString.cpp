/*
 * Writes a date in the long form of the current language, from whole days since 1970 and a culture
 * name such as "ko" for KO.
 */
#include "ui/framework/LocalizeString.h"

#include <algorithm>

#include "engine/text/Unicode.h"

std::string toStringLC(DateTimeOffset date) {
    std::string culture = ToLower(EnumName(LocalizeManager::type));
    std::replace(culture.begin(), culture.end(), '_', '-');
    const int64_t epoch = DateTimeOffset(1970, 1, 1).ClockTicks();
    return Unicode::LongDate((date.ClockTicks() - epoch) / TimeSpan::TicksPerDay, culture);
}
