/*
 * Looks up a player's counters and marks, and holds the lists of names that tell which numbers of
 * the record a save may set, which it may not, and which dates belong there. The lists are static,
 * so the spans handed out stay valid until the program ends.
 */
#include "server/store/Player.h"

#include "data/Currencies.h"

namespace server {

// A counter that was never set reads as 0 and is not added by asking.
int64_t Player::Counter(std::string_view key) const {
    const int64_t* value = counters.Find(key);
    return value ? *value : 0;
}

bool Player::MarkOnce(const std::string& what) {
    // The mark is kept in `served`, one of the player's FIELDS, so it lasts only if the player is
    // stored afterwards.
    if (std::ranges::count(served, what))
        return false;
    served.push_back(what);
    return true;
}

std::span<const std::string_view> SavedCounters() {
    // Built at the first call, because the currencies are added at run time; later calls return
    // the same list.
    static const std::vector<std::string_view> keys = [] {
        std::vector<std::string_view> all{
            "dicePosIdx", "ceilingCount", "memoryMarbles",
            // Progress
            "arcadeNum", "vrNum", "dungeonNum", "defenseNum", "bossNum", "clearedChapterNum",
            "currentChapterNum", "mainQuestIdx", "guideQuestIdx", "popNoticeIdx",
            // Summons
            "summonLevelCharacter", "summonLevelWeapon", "summonLevelArmor", "summonLevelAccessory",
            "summonLevelDrone", "summonExpCharacter", "summonExpWeapon", "summonExpArmor",
            "summonExpAccessory", "summonExpDrone", "summonRewardedCharacter",
            "summonRewardedWeapon", "summonRewardedArmor", "summonRewardedAccessory",
            "summonRewardedDrone"};
        // Currencies whose purse is `shown` are left out, so a save can't set them. The others go
        // by their RewardType names, so each of their types must have one.
        for (const Currency& currency : Currency::All())
            if (currency.purse != Currency::Purse::shown)
                all.push_back(*EnumOf<RewardType>().Name(int(currency.type)));
        return all;
    }();
    return keys;
}

bool IsSavedCounter(std::string_view key) { return std::ranges::count(SavedCounters(), key); }

std::span<const std::string_view> KeptCounters() {
    // IsSavedCounter doesn't look at this list: a name that stood in both would still pass as one
    // that a save may set.
    static constexpr std::string_view keys[] = {"pushAgree",        "adPushAgree", "nightPushAgree",
                                                "gdprAgree",        "devGrade",    "bossBestReward",
                                                "guildBestReward",  "bossDayNum",  "chapterDayNum",
                                                "guildBattleDayNum"};
    return keys;
}

std::span<const std::string_view> KeptDamages() {
    static constexpr std::string_view keys[] = {"bossTodayDamage", "bossBestDamage",
                                                "guildWeekDamage", "guildBestDamage"};
    return keys;
}

std::span<const std::pair<std::string_view, Time Player::*>> RecordDates() {
    // Each name is paired with a pointer to its member, so one loop can handle all these dates
    // through `player.*member`. A date that is missing here, such as rewardAdAllowed, is not
    // reached that way.
    static constexpr std::pair<std::string_view, Time Player::*> dates[] = {
        {"createdDate", &Player::createdDate},
        {"savedDateTime", &Player::savedDateTime},
        {"adventureRewardTime", &Player::adventureRewardTime},
        {"lastAttendanceDate", &Player::lastAttendanceDate},
        {"lastAttendanceClientDate", &Player::lastAttendanceClientDate},
        {"lastVillageRewardDate", &Player::lastVillageRewardDate},
        {"lastRewardAdTime", &Player::lastRewardAdTime},
        {"lastGetHotTime", &Player::lastGetHotTime},
        {"removeAccountTime", &Player::removeAccountTime}};
    return dates;
}

}  // namespace server
