#pragma once

#include <string>

#include "data/tables/QuestCsvData.h"
#include "player/QuestInfo.h"
#include "player/ServerEventInfo.h"

// What quests, attendance, the pass and the event tabs decide, over plain data.
namespace QuestRules {

// The level that the next claim reaches; of a finished quest, its last.
int NextLevel(const QuestCsvData& row, int level);
std::string Description(const QuestCsvData& row, int target);
std::string ProgressText(const QuestCsvData& row, QuestInfo quest, int target);
// The text key of the claim button.
const char* StateText(const QuestCsvData& row, QuestInfo quest, int target);

inline bool IsOddSeason(int season) { return season >= 1 && season % 2 == 1; }
inline bool IsEvenSeason(int season) { return season >= 1 && season % 2 == 0; }
// Whether a list of this type and event has a place for the quest in a season of the events.
bool IsListed(const QuestCsvData& row, QuestType listType, ServerEventType listEvent, int season);
// The tabs: pass, missions, exchange, attendance, dice, roulette.
bool ShowsEventTab(size_t tab, int passSeason, int eventSeason);
// "2026-01-05 ~ 2026-02-01": the first and the last day.
std::string DateRange(const ServerEventInfo& season);

constexpr int daysPerPage = 30;
VEKReward AttendanceReward(int day, bool isMembership);
VEKReward StarterReward(int day, int days, int season);
VEKReward SecondStarterReward(int day, int days);

enum class PassStep { claimed, claimable, ahead };
// A track counts the levels that are open, and its level is the last one claimed.
PassStep StepOf(int num, QuestInfo track);

}  // namespace QuestRules
