/*
 * Moves a player into a new day in two steps that share the record. `AnswerDay` prepares copies of
 * the purchase counts with the new day's resets, judged against `lastAttendanceDate`;
 * `TakeOverDay` puts them in place and moves that date on. `AttendanceReply` compares with the
 * same old date and seasons, so it has to be built before the day is taken over.
 */
#include "server/rules/Attendance.h"

#include "data/rules/AttendanceRules.h"
#include "data/rules/PurchaseRules.h"
#include "server/rules/Schedule.h"

namespace server {
namespace {

bool IsNewWeek(const Player& player, Time date) {
    return WeekStart(date) != WeekStart(player.lastAttendanceDate);
}

bool IsNewMonth(const Player& player, Time date) {
    return MonthNumber(date) != MonthNumber(player.lastAttendanceDate);
}
}  // namespace

// The next day is given out a little early: within `clockLead` of the end of the 3rd, a player who
// has had the 3rd gets the 4th at 00:00. After that `had` lies beyond `today`, and nothing more is
// due.
std::optional<Time> AttendanceDate(const Player& player, Time now) {
    Time today = DayStart(now), had = DayStart(player.lastAttendanceDate);
    if (had < today)
        return now;
    if (had == today && now >= today + day - clockLead)
        return today + day;
    return std::nullopt;
}

Json AttendanceReply(const Settings& settings, const Player& player, Time date) {
    Json reply = Json::Object(
        {{"updateUserInfo", Json::Object({{"lastAttendanceDate", DateText(date)},
                                          {"attendanceDay", player.attendanceDay + 1}})},
         {"pickUpInfos", PickUps(settings, date)}});
    // The game takes a season that it has already for an error, and a flag for true.
    if (Season pass = PassSeason(settings, date); pass.number != player.passSeason.number)
        reply.Set("passSeason", SeasonJson(pass));
    if (Season event = EventSeason(settings, date); event.number != player.serverEvent.number)
        reply.Set("serverEvent", SeasonJson(event));
    if (IsNewWeek(player, date))
        reply.Set("isNewWeek", true);
    if (IsNewMonth(player, date))
        reply.Set("isNewMonth", true);
    return reply;
}

void AnswerDay(const Settings& settings, Player& player, Time date) {
    player.answeredAttendance = date;
    // The copies are made afresh from the real counts, so asking again replaces an earlier answer
    // and does not reset twice.
    player.purchasedAhead = player.purchasedProducts;
    player.periodAhead = player.periodProducts;
    PurchaseRules::BeginDay(player.periodAhead, IsNewWeek(player, date), IsNewMonth(player, date));
    if (EventSeason(settings, date).number != player.serverEvent.number)
        PurchaseRules::ForgetExchanges(player.purchasedAhead);
}

bool TakeOverDay(const Settings& settings, Player& player) {
    Time date = player.answeredAttendance;
    // Days are compared, not times, so a second report of the same answer finds them equal and
    // counts nothing twice.
    bool isNew = DayStart(date) > DayStart(player.lastAttendanceDate);
    if (isNew) {
        player.purchasedProducts = player.purchasedAhead;
        player.periodProducts = player.periodAhead;
        player.attendanceDay++;
        player.sevenDayNum = AttendanceRules::NextOfSevenDays(player.sevenDayNum);
        player.passSeason = PassSeason(settings, date);
        player.serverEvent = EventSeason(settings, date);
        player.lastAttendanceDate = date;
    }
    // Not the present moment: a save that crosses midnight would swallow the new day's reset.
    player.lastAttendanceClientDate = player.lastAttendanceDate;
    return isNew;
}

}  // namespace server
