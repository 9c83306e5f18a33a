// Hours of the day with better contents or with a gift.

#include <algorithm>

#include "core/io/Json.h"
#include "player/User.h"

// Both ends of each range and the time of the last gift are brought to GameOffset, as the reply in
// CalcHotTimeReward does with a new gift time.
void User::SetHotTimes(std::vector<HotTimeInfo> hotTimes) {
    for (HotTimeInfo& hotTime : hotTimes) {
        hotTime.fromDate = hotTime.fromDate.ToOffset(GameOffset);
        hotTime.toDate = hotTime.toDate.ToOffset(GameOffset);
    }
    userInfo->hotTimes = std::move(hotTimes);
    userInfo->lastGetHotTime = userInfo->lastGetHotTime.ToOffset(GameOffset);
    eventHotTimes();
}

// Answers from what CalcHotTimeBuff stored last and does not look at the clock itself.
bool User::IsHotTime(const std::string& mode) const {
    return lastHotTimeBuff && hotTimeBuffs.contains(mode);
}

void User::CalcHotTimeBuff() {
    std::optional<HotTimeInfo::Buffs> buffs;
    std::optional<DateTimeOffset> opened;
    // The first hot time in the list that gives buffs now wins; later ones that overlap it are not
    // looked at.
    for (const HotTimeInfo& hotTime : userInfo->hotTimes)
        if ((buffs = hotTime.BuffsAt(modServerTime))) {
            opened = hotTime.OpenedAt(0, modServerTime);
            if (!opened)
                opened = hotTime.OpenedAt(1, modServerTime);
            break;
        }
    // A device that slept through the end of one may wake in the next.
    if (buffs.has_value() == lastHotTimeBuff && opened == hotTimeOpened)
        return;
    lastHotTimeBuff = buffs.has_value();
    hotTimeOpened = opened;
    // Cleared in either case, so that no mode of the previous hot time stays behind.
    hotTimeBuffs.clear();
    if (buffs)
        hotTimeBuffs.insert(buffs->begin(), buffs->end());
    eventChangeHotTimeBuff(lastHotTimeBuff, hotTimeBuffs);
}

// The gift itself comes as a mail.
void User::CalcHotTimeReward() {
    auto isDue = [&](const HotTimeInfo& hotTime) {
        return hotTime.HasRewardFor(userInfo->lastGetHotTime, modServerTime);
    };
    // The flag holds back further questions until onReply clears it.
    if (reqGetHotTime || std::ranges::none_of(userInfo->hotTimes, isDue))
        return;
    reqGetHotTime = true;
    auto onReply = [this](const Json& reply) {
        reqGetHotTime = false;
        // After a refusal the server's time is taken over, so the next check of what is due uses
        // that.
        if (!reply["success"].AsBool())
            TakeServerTime(reply);
        if (auto last = DateTimeOffset::Parse(reply["lastGetHotTime"].AsText()))
            userInfo->lastGetHotTime = last->ToOffset(GameOffset);
    };
    Ask("/getHotTimeReward", Json::Object(), onReply, LogsFailure("핫타임 보상 받기 실패."));
}
