// Upgrades that take time. A running research is its start among the record's named dates.

#include <algorithm>
#include <cmath>

#include "battle/stage/StageView.h"
#include "core/collections/DictionaryExtensions.h"
#include "core/io/Json.h"
#include "core/log/Trace.h"
#include "core/present/VnColor.h"
#include "data/rules/ResearchRules.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/LocalizeManager.h"
#include "player/User.h"

namespace {
// Carries dungeon researches from a stored start to a raised level. A start sits in
// userInfo->myDateTimes under the research's id; once its duration has passed, CalcResearchDungeon
// moves the id to completingResearches and asks the server. OnResearchDone takes it out again and,
// on success, raises the upgrade, logs, saves and shows a toast. While the reply is awaited the id
// still counts as running, with 0 seconds left and full progress.
void LogFailure(const char* detail, const std::string& reason) {
    SavePort::log(
        {.eventName = "게임오류", .type = "던전연구", .detail = detail, .result = reason});
}
}  // namespace

bool User::IsResearchDungeonRunning(const std::string& uniqueId) const {
    return userInfo->myDateTimes.contains(uniqueId) || completingResearches.contains(uniqueId);
}

float User::GetResearchDungeonTime(const std::string& uniqueId) const {
    return ResearchRules::Seconds(userInfo->GetUpgrade(uniqueId));
}

// The time that is left until its start is the time that has passed, below 0.
float User::GetResearchDungeonRemainTime(const std::string& uniqueId) const {
    if (IsResearchDungeonRunning(uniqueId) && !userInfo->myDateTimes.contains(uniqueId))
        return 0;
    // A start 100 seconds ago gives -100, so a research of 300 seconds has 200 left. Without a
    // start GetRemainSeconds gives 0, and the whole duration comes out.
    return float(std::max(0.0, GetResearchDungeonTime(uniqueId) + GetRemainSeconds(uniqueId)));
}

// Gives the share that has passed, not what is left: 100 of 300 seconds make about 0.33.
float User::GetResearchDungeonRemainRate(const std::string& uniqueId) const {
    if (IsResearchDungeonRunning(uniqueId) && !userInfo->myDateTimes.contains(uniqueId))
        return 1;
    return float(
        std::clamp(-GetRemainSeconds(uniqueId) / GetResearchDungeonTime(uniqueId), 0.0, 1.0));
}

// Counts by five minutes: 299 seconds give 1, 300 give 2 because round(1.5) goes up, and 0 still
// gives 1.
double User::GetResearchDungeonCompleteNowPriceUnit(const std::string& uniqueId) const {
    return std::round(GetResearchDungeonRemainTime(uniqueId) / 60.0 / 5 + 0.5);
}

void User::CalcResearchDungeon() {
    if (userInfo->myDateTimes.empty())
        return;
    for (const CharacterUpgradeCsvData* row : DictionaryExtensions::FindOrEmpty(
             CharacterUpgradeCsvData::typeListDict, CharacterUpgradeCsvData::Type::dungeon)) {
        // The insert must come last, since it changes the set: only a stored research whose time
        // is up may reach it, and one whose request is still open fails it.
        if (!userInfo->myDateTimes.contains(row->uniqueId) ||
            GetResearchDungeonRemainTime(row->uniqueId) > 0 ||
            !completingResearches.insert(row->uniqueId).second)
            continue;
        // Gone before the server is asked, or the next frame would ask again.
        userInfo->myDateTimes.erase(row->uniqueId);
        eventPreCompleteResearchDungeon();
        // An error frees the id, or the insert above would turn down every later run of this
        // research.
        auto onError = [this, id = row->uniqueId](const std::string& error) {
            completingResearches.erase(id);
            vn::traceError(error);
            LogFailure("시간완료 예외", error);
        };
        Ask(
            "/completeResearchDungeon", Json::Object({{"unit", 0}, {"uniqueId", row->uniqueId}}),
            [this, id = row->uniqueId](const Json& reply) { OnResearchDone(id, reply); }, onError);
    }
}

void User::OnResearchDone(const std::string& uniqueId, const Json& reply) {
    completingResearches.erase(uniqueId);
    if (!reply["success"].AsBool()) {
        // A refusal that carries a server time sets the clock by it and is announced; one without
        // is only logged.
        if (TakeServerTime(reply))
            eventFailCompleteResearchDungeon();
        else
            LogFailure("시간완료 실패", reply["failReason"].AsText());
        return;
    }
    UpgradeResearchDungeon(uniqueId);
    AddQuestCount(QuestMission::researchDungeon, 1);
    // Read after the upgrade, so that log and toast name the new level.
    int level = userInfo->GetUpgrade(uniqueId);
    SavePort::log({.eventName = "성장",
                   .type = "던전연구",
                   .cause = uniqueId,
                   .detail = "시간완료",
                   .level = level});
    SavePort::saveNow();
    StageView::eventToast({LocalizeManager::GetString("던전 연구 완료") + "\n" +
                               Format(LocalizeManager::GetString("[{0}] Lv.{1} 이 되었습니다."),
                                      CharacterUpgradeCsvData::dict.at(uniqueId)->name, level),
                           3, VnColor::PastelYellowBright});
}

void User::UpgradeResearchDungeon(const std::string& uniqueId) {
    AddUpgrade(uniqueId, 1);
    Ask("/rewardedResearchDungeon", Json::Object({{"uniqueId", uniqueId}}), nullptr, nullptr);
    eventCompleteResearchDungeon();
}
