// The server's count of a new day, and the seasons and limits that start anew with it.

#include "core/collections/DictionaryExtensions.h"
#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "data/tables/QuestCsvData.h"
#include "data/tables/ShopCsvData.h"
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

bool OutlastsTheDay(const ShopCsvData& row, int count, const Json& reply) {
    if (row.monthlyLimit > 0)
        return !reply.Has("isNewMonth");
    if (row.weeklyLimit > 0)
        return !reply.Has("isNewWeek");
    return row.weeklyIntIdx < 0 && row.priceType != ShopCsvData::PriceType::dia && row.period > 0 &&
           count >= 0;
}

// Products that last lose a day, and limits start anew.
void AgeProducts(OrderedMap<std::string, int>& products, const Json& reply) {
    for (const std::string& id : products.Keys()) {
        ShopCsvData** row = ShopCsvData::dict.Find(id);
        if (row && (*row)->period > 0)
            --products[id];
        if (id != GameConst::ShopMembershipId &&
            !(row && OutlastsTheDay(**row, products[id], reply)))
            products.erase(id);
    }
}
}  // namespace

Routine User::CheckAttendance(float delayTime) {
    co_await Seconds(delayTime, ClockKind::real);
    Ask(
        "/checkAttendance", Json::Object(), [this](const Json& reply) { OnAttendance(reply); },
        LogsFailure("출석체크 정산 실패."));
}

void User::OnAttendance(const Json& reply) {
    // After a refusal the day stands still until the next login.
    if (!reply["success"].AsBool())
        return;
    attendanceRoutine.reset();
    if (const Json* pickUps = reply.Find("pickUpInfos"))
        FJson::Read(*pickUps, userInfo->pickUpInfos);
    if (const Json* season = reply.Find("passSeason"))
        StartPassSeason(*season);
    if (const Json* season = reply.Find("serverEvent"))
        StartEventSeason(*season);
    // -1 waits for the first day, 0 takes no part, 8 is over.
    if (int& day = userInfo->sevenDayNum; day == -1 || (day > 0 && day <= 7))
        day = std::max(day, 0) + 1;
    needReqTodaySummonHistory = needReqYesterdaySummonHistory = true;
    AgeProducts(userInfo->periodProducts, reply);
    purchasedWeeklyProducts.clear();
    eventAttendance();
    SavePort::saveNow();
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
    }
    // The limits of the exchange begin anew; the server forgets the same counts.
    for (const auto& [id, row] : ShopCsvData::dict)
        if (row->priceType == ShopCsvData::PriceType::eventCoin)
            userInfo->purchasedProducts.erase(id);
    eventChangeServerEvent();
}
