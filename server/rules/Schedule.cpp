/*
 * Works out what is on at a given time, such as seasons, banners, hot times and notices, and
 * writes it as JSON for the game. Seasons and banner rounds are counted by `SeasonOf`.
 * `KnowSeasons` keeps the pass and event seasons in the database, so that a new length does not
 * renumber them, and `PassSeason` and `EventSeason` count on from those in the settings. Hot times
 * go through `HotHoursOf`, so the hours that are shown and the rewards that are due agree for each
 * player.
 */
#include "server/rules/Schedule.h"

#include "data/enums/ServerEventType.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/GuideCsvData.h"
#include "engine/text/Format.h"
#include "server/base/Refusal.h"
#include "server/rules/GameTables.h"
#include "server/store/Players.h"

namespace server {
namespace {

// The one that is known stands as it is, and the others are counted from there; else from the first
// day.
Season SeasonOf(const Settings& settings, int days, const Season& known, Time time) {
    // A known season keeps its dates even if `days` is now different.
    if (known.from <= time && time <= known.until)
        return known;
    Time first = DayStart(settings.seasons.firstDay), length = days * day;
    int number = 1;
    if (known.number != 0) {
        // Say season 5 is known and `days` is 10. For a time 12 days into what follows it,
        // counting starts at 6, one whole period has passed, and the result is 7. For a time
        // before season 5, `before` is negative and counts down from 5.
        bool isLater = time > known.until;
        first = isLater ? known.until + 1 : known.from;
        number = known.number + isLater;
    }
    int64_t before = PeriodsSince(first, time, length);
    // `until` still belongs to the season, hence the 1 taken off here and added above: seasons
    // follow each other without gap or overlap.
    return {int(number + before), first + before * length, first + (before + 1) * length - 1};
}

Season KnowSeason(Database& db, const Settings& settings, const std::string& kind, int days,
                  bool isCountedAnew, Time now) {
    const std::string number = kind + "Season", from = kind + "SeasonFrom",
                      until = kind + "SeasonUntil", length = kind + "SeasonDays";
    Season known{int(facts::Get(db, number)), facts::Get(db, from), facts::Get(db, until)};
    int daysBefore = int(facts::Get(db, length));
    // The stored season may be over by now. `SeasonOf` can count on from it, as the length has not
    // changed.
    if (daysBefore == days && !isCountedAnew)
        return known;
    // When the length changes, the running season is first worked out with the old one. If 28 days
    // become 14, it keeps its 28 and the later ones get 14. Counting anew drops the stored number,
    // and season 1 starts on the first day.
    known = isCountedAnew ? SeasonOf(settings, days, {}, now)
                          : SeasonOf(settings, daysBefore, known, now);
    facts::Set(db, number, known.number);
    facts::Set(db, from, known.from);
    facts::Set(db, until, known.until);
    facts::Set(db, length, days);
    return known;
}

// A window that ends at midnight is written as 24:00:00.
std::string ClockText(Time ofDay) {
    return Format("{0:D2}:{1:D2}:00", ofDay / hour, ofDay % hour / minute);
}

// Their popup would get in the way of the guide, and of the team that its last word is about.
bool HasHotTimes(const Settings& settings, const Player& player) {
    constexpr int stageOfTheLastLesson = 10900;
    return settings.hotTimes.on && GuideCsvData::IsPastLast(int(player.Counter("guideQuestIdx"))) &&
           player.Counter("clearedChapterNum") >= stageOfTheLastLesson;
}

// The game reads the hours at the server's offset, within one day: a window that would run over
// midnight there is moved to the side on which most of it lies.
Hours OnServerClock(Hours hours, const Player& player) {
    // An end of 0 stands for no window at all, and `IsOpen` is never true for it.
    if (hours.until == 0)
        return {};
    Time length = hours.until - hours.from;
    Time there = player.timeOffset * hour + player.timeOffsetMinutes * minute;
    Time from = (hours.from + serverOffset * hour - there + day) % day;
    // For a player 90 minutes behind the server, 21:00 to 23:00 turns into 22:30 to 24:30. Its
    // middle, 23:30, is before midnight, so it becomes 22:00 to 24:00. At two hours behind, the
    // middle is midnight itself, and it becomes 00:00 to 02:00.
    if (from + length > day)
        from = from + length / 2 < day ? day - length : 0;
    return {from, from + length};
}

bool IsOpen(Hours hours, Time now) {
    Time ofDay = now - DayStart(now);
    return hours.from <= ofDay && ofDay < hours.until;
}

struct HotHours {
    Hours rewards, rewards2, buffs;
};

HotHours HotHoursOf(const Settings& settings, const Player& player) {
    const Settings::HotTimes& hot = settings.hotTimes;
    if (!HasHotTimes(settings, player))
        return {};
    // Hours without rewards are dropped, so that no window opens with nothing to give.
    auto hoursOf = [&](Hours hours, const Rewards& rewards) {
        return rewards.empty() ? Hours() : OnServerClock(hours, player);
    };
    return {hoursOf(hot.rewardHours, hot.rewards), hoursOf(hot.rewardHours2, hot.rewards2),
            hot.buffModes.empty() ? Hours() : OnServerClock(hot.buffHours, player)};
}

Json HotTime(int type, Time time, Hours first, Hours second) {
    return Json::Object({{"type", type},
                         {"fromDate", DateText(DayStart(time))},
                         {"toDate", DateText(DayStart(time))},  // the last day, not its end
                         {"fromTime", ClockText(first.from)},
                         {"toTime", ClockText(first.until)},
                         {"fromTime2", ClockText(second.from)},
                         {"toTime2", ClockText(second.until)},
                         {"rewards", Json::Array()},
                         {"rewards2", Json::Array()},
                         {"buff135", Json::Array()},
                         {"buff246", Json::Array()},
                         {"buff0", Json::Array()}});
}

// Two modes for each day of the week, Sunday first.
Json ModesByWeekday(const std::vector<std::string>& modes) {
    Json days = Json::Array();
    for (size_t weekday = 0; weekday < 7; ++weekday) {
        Json ofDay = Json::Array();
        // With modes A, B and C, Sunday gets A and B, Monday C and A, Tuesday B and C. Without
        // modes this loop does not run, which avoids a division by 0.
        for (size_t i = 0; i < std::min<size_t>(2, modes.size()); ++i)
            ofDay.Add(modes[(2 * weekday + i) % modes.size()]);
        days.Add(std::move(ofDay));
    }
    return days;
}

Json TickerLine(const std::string& korean, const std::string& english, int frequency, Time until) {
    return Json::Object({{"message", korean},
                         {"message_en", english},
                         {"frequency", frequency},
                         {"untilDate", DateText(until)}});
}
}  // namespace

std::pair<Season, Season> KnowSeasons(Database& db, const Settings& settings, Time now) {
    constexpr std::string_view fact = "seasonsFirstDay";
    const Settings::Seasons& seasons = settings.seasons;
    // Compared before it is overwritten. A new first day makes both seasons count anew, even if
    // their lengths are the same.
    bool isCountedAnew = facts::Get(db, fact) != seasons.firstDay;
    if (isCountedAnew)
        facts::Set(db, fact, seasons.firstDay);
    return {KnowSeason(db, settings, "pass", seasons.passDays, isCountedAnew, now),
            KnowSeason(db, settings, "event", seasons.eventDays, isCountedAnew, now)};
}

Season PassSeason(const Settings& settings, Time time) {
    return SeasonOf(settings, settings.seasons.passDays, settings.seasons.pass, time);
}

Season EventSeason(const Settings& settings, Time time) {
    return SeasonOf(settings, settings.seasons.eventDays, settings.seasons.event, time);
}

Json SeasonJson(const Season& season) {
    return Json::Object(
        {{"season", season.number},
         {"fromUntilDate", Json::Array({DateText(season.from), DateText(season.until)})}});
}

Json ServerEvents(const Settings& settings, Time time) {
    using enum ServerEventType;
    // The game opens the same ones by itself, and looks up their dates here.
    static const std::vector always{battlePass, changeEvent, attendance};
    // Event season 3 brings `missionEvent` and `dice`, season 4 `missionEvent2` and `roulette`.
    static const std::vector odd{missionEvent, dice}, even{missionEvent2, roulette};
    Season pass = PassSeason(settings, time), event = EventSeason(settings, time);
    Json events = Json::Array();
    for (const auto& types : {always, event.number % 2 ? odd : even})
        for (ServerEventType type : types) {
            const Season& season = type == battlePass || type == battlePass2 ? pass : event;
            // Season 7 and a type of value 3 give 703, so the same event has another `idx` in the
            // next season.
            events.Add(Json::Object({{"idx", int64_t(season.number) * 100 + int(type)},
                                     {"type", EnumName(type)},
                                     {"num", season.number},
                                     {"fromDate", DateText(season.from)},
                                     {"toDate", DateText(season.until)},
                                     {"fromTime", "00:00:00"},
                                     {"toTime", "23:59:59"},
                                     {"rewards", Json::Array()},
                                     {"quests", Json::Array()},
                                     {"title", ""}}));
        }
    return events;
}

Json PickUps(const Settings& settings, Time time) {
    std::vector<std::string> heroes = settings.banners.heroes;
    std::erase_if(heroes, [](const std::string& id) { return !IsForBanners(id); });
    // Steps in when not one of the named heroes is fit for a banner. If some are, those alone take
    // turns.
    if (heroes.empty())
        for (const CharacterCsvData* hero : AllHeroes())
            if (IsForBanners(hero->uniqueId))
                heroes.push_back(hero->uniqueId);
    Season round = SeasonOf(settings, settings.banners.days, {}, time);
    // Each banner takes two heroes. With 2 banners and 6 heroes, round 1 shows 0 to 3, and round 2
    // starts at 4 and shows 4, 5, 0 and 1. Rounds before the first day have numbers below 1, which
    // `std::abs` keeps from becoming huge indices.
    size_t next = size_t(std::abs(round.number - 1)) * 2 * size_t(settings.banners.count);
    Json banners = Json::Array();
    for (int i = 0; i < settings.banners.count && !heroes.empty(); ++i, next += 2)
        banners.Add(Json::Object({{"uniqueId1", heroes[next % heroes.size()]},
                                  {"uniqueId2", heroes[(next + 1) % heroes.size()]},
                                  {"untilDate", DateText(round.until)}}));
    return banners;
}

// Goes by the hours alone, so it stays true after the player has taken the rewards.
bool IsHotTime(const Settings& settings, const Player& player, Time now) {
    auto [rewards, rewards2, buffs] = HotHoursOf(settings, player);
    return IsOpen(rewards, now) || IsOpen(rewards2, now) || IsOpen(buffs, now);
}

Json HotTimes(const Settings& settings, const Player& player, Time now) {
    const Settings::HotTimes& hot = settings.hotTimes;
    HotHours hours = HotHoursOf(settings, player);
    Json list = Json::Array();
    // `due` points into the same settings, so comparing addresses tells which rewards are meant,
    // even if both lists are alike. The first ones are filled in only while they are due, the
    // second ones whenever they have hours, so that those still to come are shown too.
    if (const Rewards* due = DueHotTimeRewards(settings, player, now))
        list.Add(
            HotTime(0, now, hours.rewards, hours.rewards2)
                .Set("rewards", RewardsJson(due == &hot.rewards ? hot.rewards : Rewards()))
                .Set("rewards2", RewardsJson(hours.rewards2.until ? hot.rewards2 : Rewards())));
    if (IsOpen(hours.buffs, now))
        list.Add(HotTime(1, now, hours.buffs, {}).Set("buffs", ModesByWeekday(hot.buffModes)));
    return list;
}

const Rewards* DueHotTimeRewards(const Settings& settings, const Player& player, Time now) {
    auto isDue = [&](Hours hours) {
        // With windows from 12:00 and from 18:00, rewards taken at 12:05 use up the first for that
        // day. As 12:05 is before 18:00, the second is still due later.
        return IsOpen(hours, now) && player.lastGetHotTime < DayStart(now) + hours.from;
    };
    HotHours hours = HotHoursOf(settings, player);
    // Where the windows overlap, the first is served first, and taking it after both have begun
    // uses up the second too.
    if (isDue(hours.rewards))
        return &settings.hotTimes.rewards;
    return isDue(hours.rewards2) ? &settings.hotTimes.rewards2 : nullptr;
}

Json Notices(const Settings& settings, std::string_view language, Time now) {
    Json list = Json::Array();
    for (const Settings::Notice& notice : settings.notice)
        if (IsRunning(notice, now))
            list.Add(TickerLine(notice.message,
                                TranslateNotice(notice.message, notice.message_en, language),
                                notice.frequency, notice.until));
    return list;
}

// Each entry carries both texts; `language` affects the English fields alone.
Json PopNotices(const Settings& settings, std::string_view language, Time now) {
    Json list = Json::Array();
    for (const Settings::PopNotice& notice : settings.popNotice)
        if (IsRunning(notice, now))
            list.Add(Json::Object(
                {{"idx", notice.idx},
                 {"title_kr", notice.title_kr},
                 {"title_en", TranslateNotice(notice.title_kr, notice.title_en, language)},
                 {"message_kr", notice.message_kr},
                 {"message_en", TranslateNotice(notice.message_kr, notice.message_en, language)},
                 {"url_kr", notice.url_kr},
                 {"url_en", notice.url_en},
                 {"fromDate", DateText(notice.from)},
                 {"toDate", DateText(notice.until)}}));
    return list;
}

Json MaintenanceNotice(const Settings& settings, std::string_view language, Time now) {
    Time from = settings.maintenance.from;
    // Announced from one hour before the start until the start itself. The last condition asks
    // whether the maintenance would be running at its own start, and so leaves out one that would
    // not take place.
    if (now < from - hour || now >= from || !IsRunning(settings.maintenance, from))
        return {};
    std::string clock = ClockText(from - DayStart(from)).substr(0, 5);
    constexpr std::string_view words = "{0}부터 서버 점검이 시작됩니다.";
    return TickerLine(Format(words, clock), Format(Translate(words, language), clock), 120, from);
}

}  // namespace server
