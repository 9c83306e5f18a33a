// What adventures earn, and what the party earns while the player is away. The server says how
// much time has passed; the amounts are worked out here.

#include <algorithm>
#include <cmath>

#include "battle/stage/StageSystem.h"
#include "core/io/Json.h"
#include "core/math/Saturating.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/text/LocalizeManager.h"
#include "data/text/NumberHelper.h"
#include "engine/text/Format.h"
#include "player/PlayerView.h"
#include "player/User.h"

namespace {
constexpr int adventureCount = 10;

// The question for the time away, until it is answered; true when the device has slept again since.
// The server names the same time until its pay is saved, so nobody asks twice at once.
std::weak_ptr<bool> restQuestion;

// The party rests on the field that it fights on, but on none that it has not cleared.
const ChapterCsvData* RestingChapter(const UserInfo& info) {
    auto find = [](int chapterNum) -> const ChapterCsvData* {
        ChapterCsvData** row = ChapterCsvData::chapterNumDict.Find(chapterNum);
        return row ? *row : nullptr;
    };
    const ChapterCsvData* current = find(info.currentChapterNum);
    if (current && current->IsChapterField() && info.currentChapterNum <= info.clearedChapterNum)
        return current;
    return find(info.clearedChapterNum);
}

// The share of its time that a party fights well, by its power against what the stage recommends.
float OffLineRate(double powerRatio) {
    constexpr float least = 0.177777f;
    return 0.025f + (std::clamp(float(powerRatio), least, 1.f) - least) / 0.822223f * 0.975f;
}
}  // namespace

bool User::IsAdventureRewardDue() const {
    // A second question ahead of the first one's save would be told the same time again.
    return userInfo->clearedChapterNum >= 1 && !userInfo->adventures.empty() && !reqAdventureTime &&
           (modServerTime - userInfo->adventureRewardTime).TotalSeconds() >
               GameConst::AdventureRewardTime;
}

bool User::IsOffLineRewardDue() const {
    return userInfo->clearedChapterNum >= 1 &&
           (modServerTime - userInfo->savedCombatDateTime).TotalSeconds() >
               GameConst::MinOffLineRewardTime;
}

void User::CollectIncome(bool fromStartGame) {
    if (IsAdventureRewardDue())
        GetAdventureReward();
    if (IsOffLineRewardDue())
        GetOffLineReward(fromStartGame);
    else if (fromStartGame)
        EventCheckStartOffLineReward();
}

std::pair<int64_t, int64_t> User::GetAdventureRewardPair(int teamNum, double elapsedTime) {
    const UserInfo::Team* team = userInfo->GetAdventure(teamNum);
    return GetAdventureRewardPair(team ? *team : UserInfo::Team(), elapsedTime);
}

std::pair<int64_t, int64_t> User::GetAdventureRewardPair(const std::vector<std::string>& heroIds,
                                                         double elapsedTime) {
    double power = GetTempTeamPower(heroIds);
    if (power <= 0)
        return {0, 0};
    double heroes = double(heroIds.size() - std::ranges::count(heroIds, ""));
    double perMinute = 132 * std::pow(power, 0.15) - 2400 / std::pow(power, 0.52);
    double gold = std::trunc(std::max(10.0, perMinute * elapsedTime / 60) * 2.75 * heroes / 5);
    double ingot = std::trunc(gold * GameConst::IngotRate);
    return {Truncated<int64_t>(gold * (1 + goldBonus * 0.01)),
            Truncated<int64_t>(ingot * (1 + ingotBonus * 0.01))};
}

void User::GetAdventureReward() {
    userInfo->adventureRewardTime = modServerTime;
    reqAdventureTime = true;
    auto onReply = [this](const Json& reply) {
        reqAdventureTime = false;
        if (reply["success"].AsBool())
            PayAdventures(reply["elapsedTime"].AsNumber());
        TakeServerTime(reply);
    };
    auto onError = [this](const std::string& error) {
        reqAdventureTime = false;
        LogsFailure("탐험 보상 받기 실패.")(error);
    };
    Ask("/getAdventureTime", Json::Object(), onReply, onError);
}

void User::PayAdventures(double elapsedTime) {
    double goldTotal = 0, ingotTotal = 0;
    for (int number = 0; number < adventureCount; ++number) {
        auto [gold, ingot] = GetAdventureRewardPair(number, elapsedTime);
        if (gold <= 0)
            continue;
        AddLong("gold", gold);
        AddLong("ingot", ingot);
        goldTotal += double(gold);
        ingotTotal += double(ingot);
    }
    if (goldTotal <= 0)
        return;
    // The answer may have taken longer than the time between two of them.
    userInfo->adventureRewardTime = modServerTime;
    SavePort::setInt("adventureRewardTime", 1);
    SavePort::saveNow();
    PlayerView::eventAdventureIncome(
        Format("<color=white>{0}</color> {1} +<color=green>{2}</color>, {3} "
               "+<color=green>{4}</color>",
               LocalizeManager::GetString("탐험"), LocalizeManager::GetString("돈"),
               NumberHelper::GetNumString(goldTotal), LocalizeManager::GetString("강화석"),
               NumberHelper::GetNumString(ingotTotal)));
}

void User::GetOffLineReward(bool fromStartGame) {
    if (auto asked = restQuestion.lock()) {
        *asked = true;
        return;
    }
    userInfo->savedCombatDateTime = modServerTime;
    auto question = std::make_shared<bool>(false);
    restQuestion = question;
    auto onReply = [this, fromStartGame, question](const Json& reply) {
        restQuestion.reset();
        TakeServerTime(reply);
        if (!reply["success"].AsBool())
            return;
        if (float elapsedTime = reply["elapsedTime"].AsFloat(); elapsedTime > 0)
            PayOffLineTime(elapsedTime);
        if (fromStartGame)
            EventCheckStartOffLineReward();
        if (*question)
            GetOffLineReward(false);
    };
    Ask("/getOffLineCombatTime", Json::Object(), onReply, LogsFailure("오프라인 보상 받기 실패."));
}

void User::PayOffLineTime(float elapsedTime) {
    const ChapterCsvData* chapter = RestingChapter(*userInfo);
    if (!chapter)
        return;
    float seconds =
        elapsedTime * OffLineRate(GetCharacterPowers().best5 / chapter->recommendPower) * 0.75f;
    std::vector<VEKReward> gained;
    for (const CharacterCsvData* monster : chapter->monsterDatas) {
        float killsPerSecond = monster->rank == Rank::common ? 0.24f
                               : monster->rank == Rank::rare ? 0.04f
                                                             : 0;
        if (int kills = Truncated<int>(seconds * killsPerSecond); kills >= 1)
            StageSystem::GetMonsterKillReward({*monster, chapter->mobLevel, *chapter, kills},
                                              nullptr, &gained, StageSystem::KillReward::offline);
    }
    auto gold = std::ranges::find(gained, RewardType::gold, &VEKReward::type);
    if (gold != gained.end() && gold->doubleAmount > 0)
        SavePort::log({.eventName = "휴식보상",
                       .type = "돈",
                       .cause = "휴식보상",
                       .detail = std::to_string(chapter->chapterNum),
                       .resourceType = "돈",
                       .resource = double(userInfo->gold),
                       .resourceDelta = gold->doubleAmount,
                       .time = elapsedTime});
    // The server takes the time for paid with the next gold that it hears of, whatever earned it.
    SavePort::saveNow();
    EventOffLineReward(*chapter, elapsedTime, 0, gained);
}

void User::EventCheckStartOffLineReward() {
    eventCheckStartOffLineReward();
    if (showNaverLounge && LocalizeManager::IsKorean() && StageSystem::instance)
        StageSystem::instance->OnClickNaverLounge();
}
