// The player's guild as the server last told it.

#include <algorithm>

#include "data/rules/GuildRules.h"
#include "data/tables/GuildBonusCsvData.h"
#include "engine/text/Format.h"
#include "player/PlayerView.h"
#include "player/User.h"

// A null info means that the player is in no guild, and its level counts as 0. The old level is
// read before guildInfo is replaced, because the last step compares the two.
void User::SetGuildInfo(std::shared_ptr<GuildInfo> info) {
    int oldLevel = guildInfo ? guildInfo->level : 0;
    guildInfo = info;
    if (!info)
        userInfo->guildIdx = 0;
    eventChangeGuildInfo(info.get());
    // Listeners of eventChangeGuildInfo run before this and can still read the old member list. It
    // is emptied only afterwards, with an event of its own.
    if (!info)
        SetGuildMemberInfos({});
    // Leaving a guild of level 3 compares 0 with 3 and recalculates; a refresh at the same level
    // does not.
    if ((info ? info->level : 0) != oldLevel)
        RecalcStatAll();
}

void User::SetGuildMemberInfos(std::vector<GuildMemberInfo> members) {
    guildMemberInfos = std::move(members);
    eventChangeGuildMemberInfos(guildMemberInfos);
}

void User::SetGuildMemberInfo(const GuildMemberInfo& member) {
    auto known = std::ranges::find(guildMemberInfos, member.userIdx, &GuildMemberInfo::userIdx);
    // Somebody who is not in the list is ignored, not added. The event gets the stored entry,
    // already overwritten.
    if (known != guildMemberInfos.end())
        eventChangeGuildMemberInfo(*known = member);
}

void User::ChangeGuildLevel(int level) {
    if (!guildInfo)
        return;
    guildInfo->level = level;
    RecalcStatAll();
}

void User::ChangeGuildBuff(int idx, int count) {
    if (!guildInfo || idx < 0 || idx >= int(guildInfo->buffs.size()))
        return;
    // The new count is stored here while the old one is kept for comparison. Stats depend only on
    // whether the needed votes are reached: if 5 are needed, going from 4 to 5 recalculates, and
    // going from 5 to 6 only raises the event.
    int before = std::exchange(guildInfo->buffs[idx], count), needed = GetGuildBuffMaxCount(idx);
    if ((before < needed) != (count < needed))
        RecalcStatAll();
    eventChangeGuildBuff(idx, count);
}

int User::GetMaxGuildHumanNum(int level) { return GuildRules::MaxMembers(level); }

std::vector<GuildMemberInfo> User::GetGuildMemberInfosSorted(GuildMemeberSortType sortType) const {
    using enum GuildMemeberSortType;
    // Sorts a copy, so the stored order stays. Points and power run from high to low, rank and
    // last time from low to high. Ties keep their stored order, and another sort type returns the
    // list as it is.
    std::vector<GuildMemberInfo> members = guildMemberInfos;
    if (sortType == SortByPoint)
        std::ranges::stable_sort(members, std::greater(), &GuildMemberInfo::point);
    else if (sortType == SortByRank)
        std::ranges::stable_sort(members, std::less(), &GuildMemberInfo::rank);
    else if (sortType == SortByPower)
        std::ranges::stable_sort(members, std::greater(), &GuildMemberInfo::power);
    else if (sortType == SortByLastTime)
        std::ranges::stable_sort(members, std::less(), &GuildMemberInfo::GetLastTimeOrIsLogin);
    return members;
}

// Gives -1 without a guild or while the player is missing from the member list.
int User::GetMyGuildRank() const {
    auto me = std::ranges::find(guildMemberInfos, userInfo->userIdx, &GuildMemberInfo::userIdx);
    return userInfo->guildIdx <= 0 || me == guildMemberInfos.end() ? -1 : me->rank;
}

std::string User::GuildNameStr(const std::string& guildName, int guildMarkIdx,
                               const std::string& bracketLeft, const std::string& bracketRight) {
    if (guildName.empty())
        return {};
    // Only -1 leaves the mark out. Other numbers are clamped to the marks there are: with 10
    // marks, 12 becomes 9 and -2 becomes 0. The outer max keeps the result at 0 even if there are
    // no marks.
    int mark = std::max(0, std::min(guildMarkIdx, PlayerView::guildMarkCount() - 1));
    return (guildMarkIdx == -1 ? "" : Format("<sprite name=\"GuildMarks_{0}\">", mark)) +
           bracketLeft + guildName + bracketRight;
}

int User::GetGuildBuffMaxCount(int idx) { return GuildRules::PermanentVotes(idx); }

// For the whole guild once it has enough votes; until then for as long as the player's own last.
bool User::IsActiveGuildBuff(const GuildBonusCsvData& row) const {
    // A negative idx turns into a huge size_t here and fails the bounds check.
    if (guildInfo && size_t(row.idx) < guildInfo->buffs.size() &&
        guildInfo->buffs[row.idx] >= GetGuildBuffMaxCount(row.idx))
        return true;
    return GetRemainSeconds("gbuff_" + std::to_string(row.idx)) > 0;
}

// Notices when one of the player's own timed buffs starts or runs out. The countdown lets the scan
// through about once a second.
void User::CalcGuildBuff() {
    if ((remainGuildBuffCheckTime -= Clock::RealDelta()) > 0)
        return;
    remainGuildBuffCheckTime = 1;
    std::set<std::string> active;
    for (const auto& [key, until] : userInfo->myDateTimes)
        if (key.find("gbuff_") != key.npos && until > modServerTime)
            active.insert(key);
    // Stores the new set and compares the old one with it, so stats are recalculated only when a
    // buff came or went.
    if (std::exchange(applyedGuildBuffs, active) != active)
        RecalcStatAll();
}
