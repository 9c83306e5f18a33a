#pragma once

namespace AttendanceRules {

// The day of the week's attendance that follows: -1 waits for the first one, 0 takes no part, and 8
// is over.
constexpr int NextOfSevenDays(int day) {
    if (day == -1)
        return 1;
    return day >= 1 && day <= 7 ? day + 1 : day;
}

}  // namespace AttendanceRules
