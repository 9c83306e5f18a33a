#include "data/rules/AdRules.h"
#include "server/actions/Action.h"
#include "server/rules/Attendance.h"
#include "server/rules/Schedule.h"

// What comes with the clock: the new day, hot times, the time away, and the buffs that ads give.
namespace server {
namespace {

void CheckAttendance(Call& call) {
    // The game has counted the day before too when the next one begins before it has saved that.
    // When it asks again, it has not heard of that day.
    if (!call.repeated && DayStart(call.player.answeredAttendance) < DayStart(call.now))
        TakeOverDay(call.settings, call.player);
    // Each success makes the game reset its day, so a device whose clock was moved gets none.
    std::optional<Time> date = AttendanceDate(call.player, call.now);
    Require(date.has_value(), reasons::tooEarly);
    call.reply = AttendanceReply(call.settings, call.player, *date);
    AnswerDay(call.settings, call.player, *date);
    call.session.eventsOf = *date;
}

void GetHotTimeReward(Call& call) {
    Player& player = call.player;
    const Rewards* rewards = DueHotTimeRewards(call.settings, player, call.now);
    if (!rewards)
        throw Refusal{reasons::tooEarly,
                      Json::Object({{"lastGetHotTime", DateText(player.lastGetHotTime)},
                                    {"hotTimes", HotTimes(call.settings, player, call.now)}})};
    player.lastGetHotTime = call.now;
    call.MailboxOf(player).Send(call.settings, "핫타임 보상", "핫타임에 함께해 주셔서 감사합니다.",
                                *rewards);
    call.reply.Set("lastGetHotTime", DateText(call.now));
}

// Neither time is settled by asking, but by the save that brings its pay.
void GetAdventureTime(Call& call) {
    Time elapsed = Elapsed(call.player.adventureRewardTime, call.now);
    call.reply.Set("elapsedTime", double(std::min(elapsed, longestAbsence)));
}

void GetOffLineCombatTime(Call& call) {
    call.player.awayAnswered = call.player.away;
    call.player.awayRequest = call.number;
    call.reply.Set("elapsedTime", double(call.player.away));
}

// The day is taken with the save that brings the prizes, so a power cut before that costs nothing.
void ProcessVillageReward(Call& call) {
    call.player.answeredVillageReward = call.now;
    // Games so old that they don't number their requests don't report the prizes either.
    if (!call.IsNumbered())
        call.player.lastVillageRewardDate = call.now;
    call.reply.Set("lastVillageRewardDate", DateText(call.now));
}

void GetBuff(Call& call) {
    constexpr std::string_view buffs[] = {"attack", "epRegen", "lifeArmor", "reward"};
    const std::string& type = call.Text("type");
    Require(std::ranges::count(buffs, type), reasons::bad);
    if (!call.repeated) {
        Time& end = call.player.myDateTimes[type];
        Require(end - call.now <= AdRules::fullBuffSeconds, reasons::buffFull);
        end = std::min(std::max(call.now, end) + call.settings.shop.buffSeconds, call.now + day);
    }
    call.TellDateTime(type);
}

constexpr Action actions[] = {{"/checkAttendance", CheckAttendance, Action::Kind::counting},
                              {"/getHotTimeReward", GetHotTimeReward},
                              {"/getAdventureTime", GetAdventureTime},
                              {"/getOffLineCombatTime", GetOffLineCombatTime},
                              {"/processVillageReward", ProcessVillageReward},
                              {"/getBuff", GetBuff, Action::Kind::counting}};
}  // namespace

Actions DayActions() { return actions; }

}  // namespace server
