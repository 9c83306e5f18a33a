// Taking the rewards of quests, passes and attendance.

#include <algorithm>

#include "core/collections/DictionaryExtensions.h"
#include "core/math/Saturating.h"
#include "data/GameConst.h"
#include "data/tables/QuestCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"
#include "player/PlayerView.h"
#include "player/User.h"

namespace {
// Pays out claims and shows the player what came of them. A claim normally raises the quest's
// level, grants the reward and lists it through GrantAndList, saves the quest and lets CountClaim
// pass it on to quests that count others. GetQuestReward does this for one quest and shows it at
// once, while a batch needs GetQuestRewardStart, then GetQuestRewardIng per quest, then
// GetQuestRewardEnd. These paths share the rewards list, and batches share rewardCount too, so a
// single claim must not come in the middle of a batch.
UserLogRow LogOfClaim(const QuestCsvData& row, QuestInfo quest, std::string result) {
    // Fills in for a missionNum or missionSubNum below 1: with missionNum 0 and a target of 10,
    // the description gets 10 in its first place.
    int target = row.GetCount(1);
    return {.eventName = User::GetLogTypeKoStr(row.type),
            .type = User::GetQuestTypeKoStr(row.type),
            .cause = "완료",
            .detail = Format(row.desc, row.missionNum < 1 ? target : row.missionNum,
                             row.missionSubNum < 1 ? target : row.missionSubNum, target),
            .level = quest.level,
            .count = quest.count,
            .result = std::move(result)};
}

VEKReward Multiplied(VEKReward reward, int factor) {
    double total = (reward.amount != 0 ? reward.amount : reward.doubleAmount) * double(factor);
    // Only gold and ingots are counted beyond 32 bits.
    bool isWide = reward.type == RewardType::gold || reward.type == RewardType::ingot;
    // An amount of 0 sends the reader to doubleAmount, as the first line here does. Gold of
    // 1,500,000,000 times 2 is past INT32_MAX, so amount becomes 0 and doubleAmount holds
    // 3,000,000,000.
    reward.amount = isWide && total > INT32_MAX ? 0 : Truncated<int>(total);
    reward.doubleAmount = total;
    return reward;
}

// Counts the levels that can be claimed at once, without changing the quest. With modStartCount 0,
// row.count 10, level 2 and a quest count of 45, the targets 30 and 40 are met and 50 is not, so
// the result is 2. An offCount of 5 lowers the last target to 45 and makes it 3.
int LevelsReached(const QuestCsvData& row, QuestInfo quest, int offCount) {
    // A quest without an end whose target never grows would pay for ever.
    int last = row.maxLevel >= 1 ? row.maxLevel : row.count > 0 ? INT32_MAX : quest.level + 1;
    // The level is 64 bits wide so that its product with row.count does not overflow an int when a
    // quest has no end.
    auto target = [&](int64_t level) { return row.modStartCount + level * row.count - offCount; };
    int level = quest.level;
    while (level < last && quest.count >= target(level + 1))
        ++level;
    return level - quest.level;
}
}  // namespace

// A reward of type none is neither granted nor listed, so rewards may stay empty after a claim.
// The grant comes before the move, which would leave GetReward an emptied reward.
void User::GrantAndList(VEKReward reward, const UserLogRow& log) {
    if (reward.type == RewardType::none)
        return;
    GetReward(reward, log);
    rewards.push_back(std::move(reward));
}

// Some quests count how many others were completed.
void User::CountClaim(const QuestCsvData& row, int levels, bool countsAsDaily) {
    if (row.type == QuestType::sevenDay && row.needEvent == ServerEventType::hundred)
        AddQuestCount(QuestMission::completeDay, row.needRewardDay, 1);
    else if (row.type == QuestType::missionEvent)
        AddQuestCount(QuestMission::completeMissionEvent, levels);
    else if (row.type == QuestType::daily && countsAsDaily)
        AddQuestCount(QuestMission::completeDaily, levels);
}

// Coins are added directly, not through GetReward, so they have to be listed by hand. Callers pay
// them after the drawn reward, which thus stays first in the list unless it was of type none.
void User::PayGuildCoins(const QuestCsvData& row, int levels) {
    if (row.type != QuestType::daily || userInfo->guildIdx <= 0)
        return;
    int coins = GameConst::GuildDailyQuestReward * levels;
    AddInt("guildCoin", coins);
    rewards.emplace_back(RewardType::guildCoin, coins);
}

// Claims one level of one quest. When counts is false the reward is paid again without raising the
// level or telling CountClaim. An unknown id, or a quest that should have a record and has none,
// pays nothing.
void User::GetQuestReward(const std::string& uniqueId, bool counts) {
    QuestCsvData** found = QuestCsvData::dict.Find(uniqueId);
    if (!found)
        return;
    const QuestCsvData& row = **found;
    bool isKept = !IsMainClearQuest(row);
    // Quests picked out by IsMainClearQuest need no record in myQuests: they are logged from these
    // values and not saved.
    QuestInfo quest{1, 1};
    if (isKept) {
        QuestInfo* kept = userInfo->myQuests.Find(uniqueId);
        if (!kept)
            return;
        // Raised before the copy is taken, so quest.level is the level after this claim: 1 on the
        // first, which counts as a completed daily quest, and 2 on the second, which does not.
        if (counts)
            ++kept->level;
        quest = *kept;
    }
    rewards.clear();
    UserLogRow log = LogOfClaim(row, quest, "1");
    if (!counts || (row.type == QuestType::daily && quest.level == 2))
        log.cause = "광고";  // an advertisement pays a daily quest once more
    GrantAndList(row.reward.Draw(), log);
    if (isKept)
        SaveQuest(uniqueId);
    if (counts)
        CountClaim(row, 1, quest.level == 1);
    PayGuildCoins(row, 1);
    if (row.type == QuestType::title)
        RecalcStatAll();
    if (row.type == QuestType::main)
        SavePort::setInt("mainQuestIdx", userInfo->mainQuestIdx = row.typeIdx + 1);
    if (!rewards.empty() && rewards.front().rewardTime >= 1)
        PlayerView::eventConnectingRewards(rewards);
    else
        PlayerView::eventRewards({rewards, {}, row.type == QuestType::title ? row.titleOri : ""});
    EventChangeMyQuest(row.type, row.typeIdx);
}

void User::GetQuestRewardStart() {
    rewards.clear();
    rewardDictForEvent.clear();
    rewardCount = 0;
}

// Claims all levels reached by one quest and returns how many, 0 if there is no record or no new
// level. The reward is drawn once and multiplied, not drawn per level: 100 for 3 levels is granted
// and listed as a single 300.
int User::GetQuestRewardIng(const QuestCsvData& row, int offCount) {
    QuestInfo* kept = userInfo->myQuests.Find(row.uniqueIdStr);
    int levels = kept ? LevelsReached(row, *kept, offCount) : 0;
    if (levels == 0)
        return 0;
    kept->level += levels;
    GrantAndList(Multiplied(row.reward.Draw(), levels),
                 LogOfClaim(row, *kept, std::to_string(levels)));
    rewardCount += levels;
    SaveQuest(row.uniqueIdStr);
    CountClaim(row, levels, kept->level == 1);
    PayGuildCoins(row, levels);
    // Each place is noted once per type, so GetQuestRewardEnd reports a quest once even if it was
    // claimed several times in the batch.
    if (auto& changed = rewardDictForEvent[row.type]; !std::ranges::count(changed, row.typeIdx))
        changed.push_back(row.typeIdx);
    return levels;
}

void User::ShowClaimedRewards(const std::string& titles) {
    PlayerView::eventRewards(
        {rewards, Format(LocalizeManager::GetString("보상 획득 {0}회"), rewardCount), titles});
}

// Closes the batch. Stats are recalculated once however many titles were won, and change events
// wait until the rewards have been shown.
void User::GetQuestRewardEnd() {
    std::string titles;
    for (int typeIdx : DictionaryExtensions::FindOrEmpty(rewardDictForEvent, QuestType::title))
        titles += (titles.empty() ? "" : ", ") +
                  QuestCsvData::typeListDict.at(QuestType::title)[size_t(typeIdx)]->title;
    if (!titles.empty())
        RecalcStatAll();
    ShowClaimedRewards(titles);
    // The dictionary is emptied before the first event goes out, so a listener does not find the
    // finished batch still in it.
    for (const auto& [type, places] : std::exchange(rewardDictForEvent, {}))
        for (int typeIdx : places)
            EventChangeMyQuest(type, typeIdx);
    SavePort::saveNow();
}

// The caller chooses the reward here; row.reward is not used. With isIng the reward joins the list
// and waits for GetMissionAndAttendanceRewardEnd, otherwise the list is started anew and shown at
// once.
void User::GetMissionAndAttendanceReward(const std::string& uniqueId, const VEKReward& reward,
                                         bool isIng) {
    QuestCsvData** found = QuestCsvData::dict.Find(uniqueId);
    QuestInfo* quest = userInfo->myQuests.Find(uniqueId);
    if (!found || !quest)
        return;
    const QuestCsvData& row = **found;
    ++quest->level;
    EventChangeMyQuest(row.type, row.typeIdx);
    if (!isIng)
        rewards.clear();
    UserLogRow log = LogOfClaim(row, *quest, "");
    // For these two the log carries the attendance day in place of the quest's own count.
    if (uniqueId == "attendance" || uniqueId == GameConst::ShopMembershipId)
        log.count = userInfo->attendanceDay;
    GrantAndList(reward.Draw(), log);
    if (isIng)
        ++rewardCount;
    else
        PlayerView::eventRewards({rewards});
    SaveQuest(uniqueId);
    CountClaim(row, 1, true);
}

// Shows nothing if nothing was listed. The list is cleared here because claims made with isIng do
// not clear it themselves and would show these rewards again.
void User::GetMissionAndAttendanceRewardEnd() {
    if (rewards.empty())
        return;
    ShowClaimedRewards();
    rewards.clear();
    rewardCount = 0;
    SavePort::saveNow();
}

// Types without an entry, such as title and sevenDay, give an empty string, which GetLogTypeKoStr
// relies on.
std::string User::GetQuestTypeKoStr(QuestType type) {
    using enum QuestType;
    static const OrderedMap<QuestType, std::string> names{{main, "메인"},
                                                          {daily, "일일"},
                                                          {normal, "일반"},
                                                          {missionPass, "패스 보상"},
                                                          {attendance, "출석"},
                                                          {battlePass, "패스 미션"},
                                                          {missionEvent, "미션 달성"}};
    const std::string* name = names.Find(type);
    return name ? *name : "";
}

// The event types are tested first because they have names in the table too and would otherwise be
// logged as quests. Daily gives "퀘스트", title an empty string.
std::string User::GetLogTypeKoStr(QuestType type) {
    using enum QuestType;
    if (type == missionPass || type == battlePass || type == missionEvent)
        return "이벤트";
    return GetQuestTypeKoStr(type).empty() ? "" : "퀘스트";
}
