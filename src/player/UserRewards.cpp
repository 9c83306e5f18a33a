// The one place where a reward becomes the player's.

#include "core/collections/DictionaryExtensions.h"
#include "core/math/Saturating.h"
#include "data/Currencies.h"
#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/MissionPassCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/Random.h"
#include "engine/text/Format.h"
#include "player/User.h"

namespace {
// What a random kind may turn into, each as likely; `none` is a blank.
RewardType Draw(RewardType type) {
    using enum RewardType;
    // Picks by index and counts on Range to leave out its upper bound: five kinds give 0 to 4.
    auto one = [](std::initializer_list<RewardType> kinds) {
        return kinds.begin()[Random::rules.Range(0, int(kinds.size()))];
    };
    switch (type) {
        case ticket:
            return one({arcadeTicket, vrTicket, dungeonTicket, defenseTicket, bossTicket});
        case summonBox11:
            // One of the four places is blank, so a quarter of these boxes brings nothing; the
            // tickets above have no blank.
            return one({summonBox11Equipment, summonBox11Drone, none, summonBox11Character});
        case summonBox34:
            return one({summonBox34Equipment, summonBox34Drone, none, summonBox34Character});
        default:
            return type;
    }
}

// Nobody owns costumes; one that is won only gets its line in the log.
void LogCostume(const std::string& uniqueId, const UserLogRow& log) {
    if (CostumeCsvData** row = CostumeCsvData::dict.Find(uniqueId))
        SavePort::log({.eventName = "꾸미기",
                       .type = User::GetCostumeTypeKoStr((*row)->type),
                       .cause = log.cause,
                       .detail = (*row)->name,
                       .resourceType = log.resourceType,
                       .resource = log.resource,
                       .resourceDelta = log.resourceDelta});
}
}  // namespace

std::string User::GetCostumeTypeKoStr(CostumeCsvData::Type type) {
    // The names stand in the order of the enum's values. The cast below turns a negative type into
    // a huge number, so one comparison covers both ends.
    constexpr std::array names{"머리", "의상", "장신구", "모자", "무기", "날개", "꼬리", "풍선"};
    return size_t(type) < names.size() ? LocalizeManager::GetString(names[size_t(type)]) : "";
}

// The id is either a key of subRankEquipmentCount, which asks for a random piece, or the uniqueId
// of one piece. The id of the piece that was picked is written back, so the caller sees what it
// became; when nothing fits, the reward stays as it was.
void User::GetEquipmentReward(VEKReward& reward) {
    const EquipmentCsvData* row = nullptr;
    if (!reward.id.empty() && EquipmentCsvData::subRankEquipmentCount.contains(reward.id)) {
        // First one of the slots 0 to 2, then one of its rows, so a piece in a short list comes
        // more often: among 2 rows each has 1/3 x 1/2 = 1/6, among 4 only 1/12.
        const auto& slot = EquipmentCsvData::subRankEquipmentListDict[Random::rules.Range(0, 3)];
        const EquipmentCsvData::List* rows = slot.Find(reward.id);
        if (rows && !rows->empty())
            row = (*rows)[Random::rules.Range(0, int(rows->size()))];
    } else if (EquipmentCsvData** known = EquipmentCsvData::dict.Find(reward.id)) {
        row = *known;
    }
    if (!row)
        return;
    PickEquipment(*row, reward.amount);
    reward.id = row->uniqueId;
}

// Full purses of mission coins raise the pass, until its last step is reached.
void User::GetMissionCoins(const VEKReward& reward, UserLogRow log, bool second) {
    const char* key = second ? "missionCoin2" : "missionCoin";
    int& coins = second ? userInfo->missionCoin2 : userInfo->missionCoin;
    coins = SaturatedSum(coins, reward.amount);
    const std::string passFree(GameConst::MissionPassFrees[second]);
    const auto& steps = DictionaryExtensions::FindOrEmpty(
        MissionPassCsvData::dictList,
        second ? ServerEventType::battlePass2 : ServerEventType::battlePass);
    int levels = 0;
    // Each round trades one full purse for a level: were MissionLevelUpExp 100, 250 coins would
    // give 2 levels and leave 50. Once the count of the pass reaches the number of steps, the rest
    // is dropped, which also ends the loop. A pass without steps in the table gets there in the
    // first round.
    while (coins >= GameConst::MissionLevelUpExp) {
        coins -= GameConst::MissionLevelUpExp;
        ++levels;
        AddQuestCount(QuestMission::completeBattlePass, 1);
        if (GetQuestCount(passFree) >= int(steps.size()))
            coins = 0;
    }
    InvokeEventUpdateUserInfoInt(key, coins, true);
    log.resourceType = second ? "미션 코인2" : "미션 코인";
    log.resource = coins;
    log.resourceDelta = reward.amount;
    log.result = levels > 0 ? Format("패스미션 증가레벨: {0}, 배틀패스 레벨{1}", log.result,
                                     GetQuestCount(passFree))
                            : Format("패스미션 증가레벨: {0}", log.result);
    SavePort::log(log);
}

// Turns the reward into what the player really got, so a caller that shows it must read it
// afterwards. The log row is a copy and may be altered here.
void User::GetReward(VEKReward& reward, UserLogRow log) {
    using enum RewardType;
    switch (reward.type) {
        case gold:
        case ingot:
            // Amounts beyond 32 bits stand in the wide field alone.
            AddLong(EnumName(reward.type),
                    reward.amount >= 1 ? reward.amount : Truncated<int64_t>(reward.doubleAmount));
            return;
        case equipment:
            GetEquipmentReward(reward);
            return;
        case drone:
        case amplifier: {
            const auto* rows = EquipmentCsvData::typeListDict.Find(EquipmentCsvData::Type::leather);
            // The level in the log row picks the leather piece, 0 being the first row. A reward
            // that names an id, or a level outside the table, gives nothing.
            if (!reward.id.empty() || !rows || log.level < 0 || log.level >= int(rows->size()))
                return;
            const EquipmentCsvData& row = *(*rows)[log.level];
            PickEquipment(row, reward.amount);
            reward.type = equipment;
            reward.id = row.uniqueId;
            return;
        }
        case costume:
            LogCostume(reward.id, log);
            return;
        case adRemove:
            AddQuestCount(QuestMission::adRemove, 1);
            AddQuestCount(QuestMission::getBuff4, 1);  // from now on all four are on
            return;
        case missionCoin:
        case missionCoin2:
            GetMissionCoins(reward, log, reward.type == missionCoin2);
            return;
        case ticket:
        case summonBox11:
        case summonBox34: {
            RewardType drawn = Draw(reward.type);
            if (drawn == none)
                return;
            reward.type = drawn;
            // The row logged below speaks of the drawn kind, so the caller's rate, time and result
            // are dropped.
            log.rate = log.time = 0;
            log.result.clear();
            break;
        }
        default:
            break;
    }
    if (!Currency::IsCounted(reward.type))
        return;
    // The enum's name is also the name of the field in the record, so the two can only be renamed
    // together.
    std::string key = EnumName(reward.type);
    AddInt(key, reward.amount);
    log.resourceType = Currency::Find(reward.type)->logName;
    // A currency without a log name has been added all the same; it only gets no log line.
    if (log.resourceType.empty())
        return;
    // Read after AddInt, so that the log shows the new balance.
    log.resource = userInfo->IntField(key);
    log.resourceDelta = reward.amount;
    SavePort::log(log);
}
