// The copy of the server's clock, and everything that it sets off from frame to frame.

#include <algorithm>

#include "core/io/Json.h"
#include "data/GameConst.h"
#include "data/rules/AdRules.h"
#include "data/tables/QuestCsvData.h"
#include "engine/base/Random.h"
#include "player/GuidePort.h"
#include "player/RequestPort.h"
#include "player/User.h"

namespace {
// Keeps modServerTime, the device's clock less diffTime, and drives the timed work from it.
// SetServerTime sets both values together; once StartGame has set started, OnFrame moves the time
// on and then counts rest and play time, pays a due adventure reward, looks for a new day and runs
// the refill and research checks. Dates of the record and ad offers are measured against this
// clock, while the short countdowns use Clock::RealDelta. Seconds left are clamped here, so a past
// end gives 0 and a far one cannot overflow the int.
int WholeSecondsLeft(DateTimeOffset end, DateTimeOffset now) {
    return int(std::clamp<double>((end - now).TotalSeconds(), 0, INT32_MAX));
}
}  // namespace

void User::SetServerTime(const std::string& serverTimeStr) {
    std::string text = serverTimeStr;
    // The text may come in quotes, as a JSON string does. One that does not parse leaves the clock
    // as it was.
    std::erase(text, '"');
    if (auto time = DateTimeOffset::Parse(text))
        SetServerTime(*time);
}

void User::SetServerTime(DateTimeOffset serverTime) {
    // Above 0 when the device is ahead: 12:00:10 here and 12:00:00 there give 10, which OnFrame
    // takes off again.
    diffTime = (DateTimeOffset::Now() - serverTime).TotalSeconds();
    modServerTime = serverTime.ToOffset(GameOffset);
}

bool User::TakeServerTime(const Json& reply) {
    auto time = DateTimeOffset::Parse(reply["serverTime"].AsText());
    if (time)
        SetServerTime(*time);
    return time.has_value();
}

void User::SetSavedTimes() {
    for (DateTimeOffset* time :
         {&userInfo->savedDateTime, &userInfo->savedCombatDateTime, &userInfo->adventureRewardTime})
        *time = time->ToOffset(GameOffset);
}

void User::SetMyDateTime(const std::string& key, DateTimeOffset date) {
    userInfo->myDateTimes[key] = date;
    eventChangeMyDateTimes(key);
}

void User::SetMyDateTimes(const OrderedMap<std::string, DateTimeOffset>& dates) {
    for (const auto& [key, date] : dates)
        SetMyDateTime(key, date);
    // What the new set lacks is removed, and erased before its event, so that a listener finds it
    // gone.
    for (const std::string& key : userInfo->myDateTimes.Keys())
        if (!dates.contains(key)) {
            userInfo->myDateTimes.erase(key);
            eventChangeMyDateTimes(key);
        }
}

// Above 0 for a date ahead, below 0 for one behind: a start 90 seconds ago gives -90. A missing
// key gives 0, the same as a date that is right now. addCheckSeconds counts neither there nor for
// the roulette.
double User::GetRemainSeconds(const std::string& key, float addCheckSeconds) const {
    const DateTimeOffset* date = userInfo->myDateTimes.Find(key);
    if (!date)
        return 0;
    if (key == "roulette_ad")
        return WholeSecondsLeft(AdRules::NextOffer(*date), modServerTime);
    return (*date - modServerTime).TotalSeconds() + addCheckSeconds;
}

void User::SetLastRewardAdTime(DateTimeOffset time) {
    userInfo->lastRewardAdTime = time;
    // Derived from the time above and read by GetRemainRewardAdTime, so the two must be set
    // together.
    nextRewardAdResetTime = AdRules::NextOffer(time);
}

void User::SetLastGoldAdTime(DateTimeOffset time) {
    userInfo->lastGoldAdTime = time;
    nextGoldAdResetTime = AdRules::NextOffer(time);
}

int User::GetRemainRewardAdTime() const {
    return WholeSecondsLeft(nextRewardAdResetTime, modServerTime);
}

int User::GetRemainGoldAdTime() const {
    return WholeSecondsLeft(nextGoldAdResetTime, modServerTime);
}

void User::OnFrame() {
    if (!started || RequestPort::isFinishedNetwork())
        return;
    DateTimeOffset now = DateTimeOffset::Now() - TimeSpan::FromSeconds(diffTime);
    // Measured before modServerTime moves on. A correction by SetServerTime changes diffTime along
    // with the time, so it does not pass for a long frame.
    double passed = (now - modServerTime).TotalSeconds();
    modServerTime = now;
    // Goes before the play time, since it renews heldTime, which IsResting reads.
    CountRest(passed);
    if (!IsResting())
        CountPlayTime();
    if (IsAdventureRewardDue())
        GetAdventureReward();
    CheckNewDay();
    CalcRefillSomethings();
    CalcResearchDungeon();
}

bool User::IsResting() const { return heldTime > GameConst::MinOffLineRewardTime; }

// The server takes for rest what passes without a request. Who has left the guide's words
// unanswered is paid for it once the fight goes on, when nothing covers what it has brought.
void User::CountRest(double passed) {
    // So long a frame means that the game was suspended.
    bool wasAway = passed > GameConst::MinOffLineRewardTime && IsOffLineRewardDue();
    if (GuidePort::holdsFight()) {
        heldTime += std::max(passed, 0.0);
        return;
    }
    // Asked before heldTime is cleared, or IsResting would always say no.
    bool hasRested = IsResting() && userInfo->clearedChapterNum >= 1;
    heldTime = 0;
    if (wasAway || hasRested)
        GetOffLineReward(false);
}

void User::CountPlayTime() {
    elapsedTimeFromStartGame += Clock::RealDelta();
    auto minutes = int64_t(elapsedTimeFromStartGame / 60);
    // Only a new whole minute counts: 119 seconds still belong to minute 1, 120 begin minute 2.
    if (minutes <= elapsedServerlongTime)
        return;
    elapsedServerlongTime = minutes;
    AddQuestCount(QuestMission::playTime, 1);
    SavePort::setRemainSaveTime(0.0001f);
}

bool User::IsDayCounted() const {
    return userInfo->lastAttendanceClientDate.GameDay() == modServerTime.GameDay();
}

// The server counts a new day first; then the device renews what it keeps by the day.
void User::CheckNewDay() {
    // While the server is being asked the dates still differ, and each frame would start another
    // routine.
    if (attendanceRoutine)
        return;
    DateTimeOffset attended = userInfo->lastAttendanceDate.GameDay();
    if (modServerTime.GameDay() != attended) {
        // Not everybody at the stroke of midnight.
        bool isMidnight = modServerTime.TimeOfDay() < TimeSpan::FromSeconds(5);
        attendanceRoutine =
            StartRoutine(CheckAttendance(isMidnight ? Random::sights.Range(1.f, 5.f) : 0));
    } else if (attended != userInfo->lastAttendanceClientDate.GameDay()) {
        // The server has the day, the device not yet. ResetDay sets the client date after its
        // renewals, which ends this branch.
        ResetDay();
    }
}

void User::ResetDay() {
    AddQuestCount(QuestMission::attendanceDay, 1);
    for (const std::string& id : userInfo->myQuests.Keys())
        if (QuestCsvData** row = QuestCsvData::dict.Find(id); row && (*row)->dayReset) {
            userInfo->myQuests[id] = {};
            AnnounceQuest(**row);
        }
    // Counted after the reset, which would wipe it from a quest that starts anew each day.
    AddQuestCount(QuestMission::attendance, 1);
    CountClearedStages();
    for (auto [name, daily] : {std::pair{"guildBattleTicket", GameConst::GuildBattleMaxTicket},
                               {"guildDefenseTicket", GameConst::GuildDefenseMaxTicket},
                               {"memoryMarbles", GameConst::DayMemoryMarbles}}) {
        int& count = userInfo->IntField(name);
        // Fills up but never takes away: with a daily 5, a count of 2 becomes 5 and 7 stays 7.
        count = std::max(count, daily);
        InvokeEventUpdateUserInfoInt(name, count, true);
    }
    userInfo->lastAttendanceClientDate = userInfo->lastAttendanceDate;
    SavePort::setDateTime("lastAttendanceClientDate");
    SavePort::saveNow();
}

void User::CalcRefillSomethings() {
    // A device whose clock is off may be corrected meanwhile: ask again, ever more rarely.
    if (checkServerTimeIdx < int(checkServerTimes.size()) && std::abs(diffTime) > 10 &&
        (remainCheckServerTime -= Clock::RealDelta()) <= 0) {
        // The countdown in the condition moves only while the clock is off by more than 10
        // seconds. Each request uses up one entry of the list, so the asking ends with it.
        remainCheckServerTime = checkServerTimes[checkServerTimeIdx++];
        auto onReply = [this](const Json& reply) {
            if (reply["success"].AsBool())
                TakeServerTime(reply);
        };
        Ask("/checkServerTime", Json::Object(), onReply, nullptr);
    }
    if ((remainCheckRefillTime -= Clock::RealDelta()) > 0)
        return;
    // Set anew rather than added to, so a long frame brings one tick and not several.
    remainCheckRefillTime = 1;
    eventOneSecondTime();
    CalcHotTimeBuff();
    CalcHotTimeReward();
}
