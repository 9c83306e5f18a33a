/*
 * Turns plain quest, season and day values into levels, texts and rewards. NextLevel is the base
 * of the progress and button texts: a level that is not below its result means that the last level
 * has been claimed. The event rules share one split into odd and even seasons, and season 0 counts
 * as neither.
 */
#include "ui/quests/QuestRules.h"

#include <algorithm>

#include "ui/framework/ProgressText.h"

namespace QuestRules {

// A maxLevel below 1 means that there is no last level. With maxLevel 5, level 4 gives 5 and level
// 5 gives 5 again.
int NextLevel(const QuestCsvData& row, int level) {
    return row.maxLevel < 1 ? level + 1 : std::min(row.maxLevel, level + 1);
}

std::string Description(const QuestCsvData& row, int target) {
    std::string count = ToStringLC(target, "N0");
    if (row.missionSubNum >= 1)
        return Format(row.desc, row.missionNum, row.missionSubNum, count);
    return row.missionNum >= 1 ? Format(row.desc, row.missionNum, count) : Format(row.desc, count);
}

std::string ProgressText(const QuestCsvData& row, QuestInfo quest, int target) {
    int next = NextLevel(row, quest.level);
    // The count is capped only when the next level is the last: 130 of 100 then shows as 100,
    // while on earlier levels the surplus stays visible.
    int count = next == row.maxLevel ? std::min(quest.count, target) : quest.count;
    return ::ProgressText(count, target) + (quest.level < next ? "" : "(Max)");
}

const char* StateText(const QuestCsvData& row, QuestInfo quest, int target) {
    int next = NextLevel(row, quest.level);
    if (quest.level < next)
        return quest.count < target ? "진행중" : "완료하기";
    // With maxLevel 1 a daily quest offers the extra at level 1; at level 2 it no longer equals
    // `next` and reads as completed.
    bool paysForAd = row.type == QuestType::daily && quest.level == next && quest.count >= target;
    return paysForAd ? "광고보고\n추가보상" : "<color=#FFFEC3>완료됨</color>";
}

bool IsListed(const QuestCsvData& row, QuestType listType, ServerEventType listEvent, int season) {
    if (listType == QuestType::missionEvent && row.needEvent == ServerEventType::missionEvent &&
        IsEvenSeason(season))
        return false;
    if (row.needEvent == ServerEventType::missionEvent2 && IsOddSeason(season))
        return false;
    bool isOfOneEvent = listType == QuestType::sevenDay || listType == QuestType::battlePass;
    return !isOfOneEvent || row.needEvent == listEvent;
}

bool ShowsEventTab(size_t tab, int passSeason, int eventSeason) {
    switch (tab) {
        case 0:
            return passSeason >= 1;
        case 4:
            return IsOddSeason(eventSeason);
        case 5:
            return IsEvenSeason(eventSeason);
        default:
            return eventSeason >= 1;
    }
}

std::string DateRange(const ServerEventInfo& season) {
    const std::vector<DateTimeOffset>& dates = season.fromUntilDate;
    if (dates.size() < 2)
        return "";
    // The second date is the moment the season is over, so one second less gives its last day:
    // 2026-02-02 00:00 becomes 2026-02-01.
    return Format("{0} ~ {1}", dates[0].ToString("yyyy-MM-dd"),
                  (dates[1] - TimeSpan::FromSeconds(1)).ToString("yyyy-MM-dd"));
}

VEKReward AttendanceReward(int day, bool isMembership) {
    using enum VEKReward::Type;
    auto pay = [&](VEKReward::Type kind, int everybody, int member) {
        return VEKReward(kind, isMembership ? member : everybody);
    };
    // The last digit picks the reward, and multiples of 10 pay most: day 30 gives 500, or 2000 to
    // members, day 20 gives 200 or 1500, and day 10 gives 200 or 1000.
    switch (day % 10) {
        case 0:
            return day % 30 == 0 ? pay(dia, 500, 2000) : pay(dia, 200, day % 20 == 0 ? 1500 : 1000);
        case 1:
        case 8:
            return pay(dia, 100, 200);
        case 2:
        case 9:
            return pay(dia, 100, 300);
        case 3:
            return pay(arcadeTicket, 1, 2);
        case 5:
            return pay(dia, 150, 300);
        case 7:
            return pay(vrTicket, 1, 2);
        default:
            return pay(dia, 100, 100);
    }
}

VEKReward StarterReward(int day, int days, int season) {
    using enum VEKReward::Type;
    // `days` must not be 0. The last day has place 0: with 28 days, day 28 pays 6, day 7 pays 5
    // and the others 3.
    int place = day % days;
    return {IsEvenSeason(season) ? rouletteTicket : dice, place == 0 ? 6 : place == 7 ? 5 : 3};
}

VEKReward SecondStarterReward(int day, int days) {
    using enum VEKReward::Type;
    int place = day % days;
    if (place == 0 || place == 7)
        return {dia, place == 0 ? 500 : 300};
    return {rouletteTicket, 3};
}

PassStep StepOf(int num, QuestInfo track) {
    if (num <= track.level)
        return PassStep::claimed;
    // With level 3 and count 5, number 3 is claimed, 4 claimable and 5 still ahead although it is
    // open, as levels are claimed in order.
    return num == track.level + 1 && track.level < track.count ? PassStep::claimable
                                                               : PassStep::ahead;
}

}  // namespace QuestRules
