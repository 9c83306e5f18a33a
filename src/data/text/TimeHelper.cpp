/*
 * Turns whole seconds into clock times, full unit texts and short texts with the largest units.
 * The Korean short forms are built here, while other languages leave them to StringUtil. Where a
 * pattern is translated, its Korean text is the key, so changing a literal also means changing the
 * table.
 */
#include "data/text/TimeHelper.h"

#include "core/text/StringUtil.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

namespace {
std::string Two(int number) { return NumberText(number, "D2"); }

// Keeps the largest unit that fits and drops the rest: 7300 seconds are 7300 / 3600 = 2 hours.
// Anything below a minute, negative values too, gets the one fixed text.
std::string Coarse(int second, const char* days, const char* hours, const char* minutes) {
    auto text = [&](const char* key, int unit) {
        return Format(LocalizeManager::GetString(key), second / unit);
    };
    return second >= 86400  ? text(days, 86400)
           : second >= 3600 ? text(hours, 3600)
           : second >= 60   ? text(minutes, 60)
                            : LocalizeManager::GetString("1분 이내");
}

// Below a day, or with hours that go on beyond it.
std::string KoreanUnits(int second) {
    // 3725 seconds leave 125 beyond the hour, so 2 minutes: "01시02분". The seconds are shown only
    // below an hour.
    int minutes = second % 3600 / 60;
    if (second >= 3600)
        return Format("{0}시{1}분", Two(second / 3600), Two(minutes));
    return minutes == 0 ? Format("{0}초", Two(second % 60))
                        : Format("{0}분{1}초", Two(minutes), Two(second % 60));
}
}  // namespace

std::string TimeHelper::GetTimeString(int second) {
    std::string minutes = Two(second % 3600 / 60) + ":" + Two(second % 60);
    // The hours are left out when there are none, and they do not wrap at a day.
    return second < 3600 ? minutes : Two(second / 3600) + ":" + minutes;
}

std::string TimeHelper::GetTimeLocalString(int second) {
    auto text = [](const char* key) { return LocalizeManager::GetString(key); };
    if (second < 60)
        return Format(text("{0}초"), Two(second));
    if (second < 3600)
        return Format(text("{0}분{1}초"), Two(second / 60), Two(second % 60));
    return Format(text("{0}시{1}분{2}초"), Two(second / 3600), Two(second % 3600 / 60),
                  Two(second % 60));
}

std::string TimeHelper::GetTimeLocalStringSimple(int second, bool alwaysShowDaysInEnglish) {
    if (!LocalizeManager::IsKorean())
        return StringUtil::GetRemainingTimeText(TimeSpan::FromSeconds(second),
                                                alwaysShowDaysInEnglish);
    // The pattern needs no GetString because other languages have returned above. 93784 seconds
    // are 1 day and 7384 more, "1일02시".
    if (second >= 86400)
        return Format("{0}일{1}시", second / 86400, Two(second % 86400 / 3600));
    return KoreanUnits(second);
}

std::string TimeHelper::GetTimeLocalStringHourSimple(int second, bool alwaysShowDaysInEnglish) {
    if (!LocalizeManager::IsKorean())
        return StringUtil::GetRemainingHourTimeText(TimeSpan::FromSeconds(second),
                                                    alwaysShowDaysInEnglish);
    // Without the branch for days 90000 seconds are "25시00분", where GetTimeLocalStringSimple says
    // "1일01시".
    return KoreanUnits(second);
}

std::string TimeHelper::GetPastTimeLocalString(int second) {
    return Coarse(second, "{0}일전", "{0}시간전", "{0}분전");
}

std::string TimeHelper::GetShortTimeLocalString(int second) {
    return Coarse(second, "{0}일", "{0}시간", "{0}분");
}
