#pragma once

#include <string>

// Whole seconds as players read them.
class TimeHelper {
public:
    static std::string GetTimeString(int second);       // "05:07", "01:02:03"
    static std::string GetTimeLocalString(int second);  // "03분07초"

    // The two largest units; the second counts hours on beyond a day.
    static std::string GetTimeLocalStringSimple(int second, bool alwaysShowDaysInEnglish = false);
    static std::string GetTimeLocalStringHourSimple(int second,
                                                    bool alwaysShowDaysInEnglish = false);

    static std::string GetPastTimeLocalString(int second);   // "3시간전"
    static std::string GetShortTimeLocalString(int second);  // "3시간"
};
