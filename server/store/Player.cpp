#include "server/store/Player.h"

namespace server {

int64_t Player::Counter(std::string_view key) const {
    const int64_t* value = counters.Find(key);
    return value ? *value : 0;
}

bool Player::MarkOnce(const std::string& what) {
    if (std::ranges::count(served, what))
        return false;
    served.push_back(what);
    return true;
}

std::span<const std::string_view> SavedCounters() {
    static constexpr std::string_view keys[] = {
        // Purses
        "gold", "ingot", "dia", "cashDia", "extraction", "abilityCoin", "darkMatter", "mileage",
        "missionCoin", "missionCoin2", "eventCoin", "guildCoin", "rouletteTicket", "costumeTicket",
        "moonTicket", "dice", "dicePosIdx", "ceilingCount",
        // Keys of the modes
        "arcadeTicket", "vrTicket", "dungeonTicket", "defenseTicket", "bossTicket",
        "guildBattleTicket", "guildDefenseTicket", "memoryMarbles",
        // Progress
        "arcadeNum", "vrNum", "dungeonNum", "defenseNum", "bossNum", "clearedChapterNum",
        "currentChapterNum", "mainQuestIdx", "guideQuestIdx", "popNoticeIdx",
        // Summons
        "summonLevelCharacter", "summonLevelWeapon", "summonLevelArmor", "summonLevelAccessory",
        "summonLevelDrone", "summonExpCharacter", "summonExpWeapon", "summonExpArmor",
        "summonExpAccessory", "summonExpDrone", "summonRewardedCharacter", "summonRewardedWeapon",
        "summonRewardedArmor", "summonRewardedAccessory", "summonRewardedDrone",
        "summonBox11Equipment", "summonBox11Character", "summonBox11Drone", "summonBox34Equipment",
        "summonBox34Character", "summonBox34Drone"};
    return keys;
}

bool IsSavedCounter(std::string_view key) { return std::ranges::count(SavedCounters(), key); }

std::span<const std::string_view> KeptCounters() {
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
