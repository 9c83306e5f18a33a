// The server's count of a new day, and the seasons and limits that start anew with it.

#include "core/collections/DictionaryExtensions.h"
#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "data/rules/AttendanceRules.h"
#include "data/rules/PurchaseRules.h"
#include "data/tables/QuestCsvData.h"
#include "player/User.h"

namespace {
// Takes the new season over. The server only names one that has changed; else it is told.
bool ReplaceSeason(ServerEventInfo& held, const Json& season, const char* errorType) {
    int old = held.season;
    held = {};
    FJson::Read(season, held);
    if (old == held.season)
        SavePort::log({.eventName = "게임오류",
                       .type = errorType,
                       .detail = "시간완료 예외",
                       .resource = double(old),
                       .resourceDelta = double(held.season)});
    return old != held.season;
}

void ResetQuests(User& user, QuestType type) {
    for (const QuestCsvData* row :
         DictionaryExtensions::FindOrEmpty(QuestCsvData::typeListDict, type))
        user.ResetQuestInfo(row->uniqueIdStr);
}

void ResetCounter(User& user, const char* name) {
    user.InvokeEventUpdateUserInfoInt(name, user.userInfo->IntField(name) = 0, true);
}

Routine AskAgainTomorrow(User& user) {
    const DateTimeOffset today = user.modServerTime.GameDay();
    co_await Until([&] { return user.modServerTime.GameDay() != today; });
    user.attendanceRoutine.reset();
}
}  // namespace

Routine User::CheckAttendance(float delayTime) {
    co_await Seconds(delayTime, ClockKind::real);
    Ask(
        "/checkAttendance", Json::Object(), [this](const Json& reply) { OnAttendance(reply); },
        LogsFailure("출석체크 정산 실패."));
}

void User::OnAttendance(const Json& reply) {
    // After a refusal the day stands still until the next login, unless the clock alone was wrong:
    // then the server has yet to see the day.
    if (!reply["success"].AsBool()) {
        if (TakeServerTime(reply) &&
            modServerTime.GameDay() <= userInfo->lastAttendanceDate.GameDay())
            attendanceRoutine = StartRoutine(AskAgainTomorrow(*this));
        return;
    }
    if (userInfo->lastAttendanceDate.GameDay() == modServerTime.GameDay())
        attendanceRoutine.reset();
    else
        AskTimeForAttendance();
    if (const Json* pickUps = reply.Find("pickUpInfos"))
        FJson::Read(*pickUps, userInfo->pickUpInfos);
    if (const Json* season = reply.Find("passSeason"))
        StartPassSeason(*season);
    if (const Json* season = reply.Find("serverEvent"))
        StartEventSeason(*season);
    userInfo->sevenDayNum = AttendanceRules::NextOfSevenDays(userInfo->sevenDayNum);
    needReqTodaySummonHistory = needReqYesterdaySummonHistory = true;
    PurchaseRules::BeginDay(userInfo->periodProducts, reply.Has("isNewWeek"),
                            reply.Has("isNewMonth"));
    purchasedWeeklyProducts.clear();
    eventAttendance();
    SavePort::saveNow();
}

// The device's clock is a day off, as after a login during which it was suspended. It is put right
// first: the day would be asked for, and counted, again and again.
void User::AskTimeForAttendance() {
    auto goOn = [this](const Json& reply) {
        TakeServerTime(reply);
        attendanceRoutine.reset();
    };
    Ask("/checkServerTime", Json::Object(), goOn, nullptr);
}

// The count of this quest remembers the season that its fellows belong to. True when they belong
// to another one.
bool User::NoteSeason(const std::string& questId, int season) {
    bool known = userInfo->myQuests.contains(questId);
    if (userInfo->myQuests[questId].count == season && known)
        return false;
    SetQuestCount(questId, season);
    return true;
}

void User::StartPassSeason(const Json& season) {
    if (!ReplaceSeason(userInfo->passSeason, season, "배틀 패스 시즌 오류"))
        return;
    if (NoteSeason(std::string(GameConst::BattlePassId), userInfo->passSeason.season)) {
        ResetQuests(*this, QuestType::missionPass);
        ResetQuests(*this, QuestType::battlePass);
        ResetCounter(*this, "missionCoin");
    }
    eventChangePassSeason();
}

void User::StartEventSeason(const Json& season) {
    if (!ReplaceSeason(userInfo->serverEvent, season, "이벤트 시즌 오류"))
        return;
    if (NoteSeason("server_event", userInfo->serverEvent.season)) {
        ResetQuestInfo("starter");
        ResetQuests(*this, QuestType::missionEvent);
        for (const char* name : {"rouletteTicket", "dice", "dicePosIdx"})
            ResetCounter(*this, name);
        CompleteEndedQuests();
    }
    PurchaseRules::ForgetExchanges(userInfo->purchasedProducts);
    eventChangeServerEvent();
}
