#pragma once

#include <algorithm>
#include <array>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"
#include "player/CharacterInfo.h"
#include "player/ChatBlockInfo.h"
#include "player/EquipmentInfo.h"
#include "player/HotTimeInfo.h"
#include "player/PickUpInfo.h"
#include "player/QuestInfo.h"
#include "player/SavePort.h"
#include "player/ServerEvent.h"
#include "player/ServerEventInfo.h"
#include "player/UpgradeInfo.h"
#include "player/VEKNotice.h"

class AttributeContainer;

// Everything the server keeps of a player. Whoever changes a value announces and saves it through
// User; the record itself only spends gems.
class UserInfo {
public:
    FIELDS(UserInfo, userIdx, userId, profileImageId, httpToken, firebaseId, pushAgree, adPushAgree,
           nightPushAgree, gdprAgree, removeAccountState, removeAccountTime, devGrade, chatBlock,
           email, loginKey, authKey, userNickName, calledTitleKey, nickChangeCount, dia, cashDia,
           extraction, gold, ingot, abilityCoin, darkMatter, mileage, missionCoin, missionCoin2,
           eventCoin, guildCoin, rouletteTicket, costumeTicket, moonTicket, dice, dicePosIdx,
           hotTimes, arcadeTicket, vrTicket, dungeonTicket, defenseTicket, bossTicket,
           guildBattleTicket, guildDefenseTicket, arcadeNum, vrNum, dungeonNum, defenseNum, bossNum,
           memoryMarbles, guildDefenseNum, bossTodayDamage, bossBestDamage, bossBestReward,
           bossDayNum, chapterDayNum, guildBattleDayNum, guildWeekDamage, guildBestDamage,
           guildBestReward, summonLevelCharacter, summonLevelWeapon, summonLevelArmor,
           summonLevelAccessory, summonLevelDrone, summonExpCharacter, summonExpWeapon,
           summonExpArmor, summonExpAccessory, summonExpDrone, summonRewardedCharacter,
           summonRewardedWeapon, summonRewardedArmor, summonRewardedAccessory, summonRewardedDrone,
           summonBox11Equipment, summonBox11Character, summonBox11Drone, summonBox34Equipment,
           summonBox34Character, summonBox34Drone, ceilingCount, lastRewardAdTime, lastGoldAdTime,
           createdDate, lastAttendanceDate, savedDateTime, savedCombatDateTime, adventureRewardTime,
           lastGetHotTime, myDateTimes, lastAttendanceClientDate, lastVillageRewardDate,
           teamCharacters, adventures, autoSellOption, equipments, pickUpInfos, randomShopIdxs,
           myCharacters, myQuests, myUpgrades, notices, chatBlockUsers, chatBlocks, serverEvents,
           passSeason, serverEvent, serverEventDict, purchasedProducts, totalPurchasedCash,
           periodProducts, popNoticeIdx, guildIdx, mainQuestIdx, guideQuestIdx, sevenDayNum,
           attendanceDay, clearedChapterNum, currentChapterNum, powerAll, power5, power1)

    // Counters that screens show by name.
    static const std::vector<std::string> intKeys, doubleKeys;

    // --- who it is
    int userIdx = 0;
    std::string userId, profileImageId, httpToken, firebaseId;
    int pushAgree = 0, adPushAgree = 0, nightPushAgree = 0, gdprAgree = 0;
    int removeAccountState = 0;  // above 0: the account is about to be removed
    DateTimeOffset removeAccountTime;
    int devGrade = 0;
    int chatBlock = 0;  // 1: banned from the chat
    std::string email, loginKey, authKey;
    std::string userNickName, calledTitleKey;
    int nickChangeCount = 0;

    // --- money
    int dia = 0, cashDia = 0;  // gems: free and paid
    int extraction = 0;
    int64_t gold = 0, ingot = 0;
    int abilityCoin = 0, darkMatter = 0, mileage = 0;
    int missionCoin = 0, missionCoin2 = 0, eventCoin = 0, guildCoin = 0;
    int rouletteTicket = 0, costumeTicket = 0, moonTicket = 0;
    int dice = 0, dicePosIdx = 0;

    // --- battles
    std::vector<HotTimeInfo> hotTimes;
    int arcadeTicket = 0, vrTicket = 0, dungeonTicket = 0, defenseTicket = 0, bossTicket = 0;
    int guildBattleTicket = 0, guildDefenseTicket = 0;
    int arcadeNum = 0, vrNum = 0, dungeonNum = 0, defenseNum = 0, bossNum = 0;  // highest cleared
    int memoryMarbles = 0;
    int guildDefenseNum = 0;
    double bossTodayDamage = 0, bossBestDamage = 0;
    int bossBestReward = 0;
    int bossDayNum = 0, chapterDayNum = 0, guildBattleDayNum = 0;  // of the last settlement
    double guildWeekDamage = 0, guildBestDamage = 0;
    int guildBestReward = 0;

    // --- summons
    int summonLevelCharacter = 0, summonLevelWeapon = 0, summonLevelArmor = 0,
        summonLevelAccessory = 0, summonLevelDrone = 0;
    int summonExpCharacter = 0, summonExpWeapon = 0, summonExpArmor = 0, summonExpAccessory = 0,
        summonExpDrone = 0;
    int summonRewardedCharacter = 0, summonRewardedWeapon = 0, summonRewardedArmor = 0,
        summonRewardedAccessory = 0, summonRewardedDrone = 0;
    int summonBox11Equipment = 0, summonBox11Character = 0, summonBox11Drone = 0;
    int summonBox34Equipment = 0, summonBox34Character = 0, summonBox34Drone = 0;
    int ceilingCount = 0;

    // --- times
    DateTimeOffset lastRewardAdTime, lastGoldAdTime;
    DateTimeOffset createdDate;
    DateTimeOffset lastAttendanceDate;
    DateTimeOffset savedDateTime, savedCombatDateTime;
    DateTimeOffset adventureRewardTime;
    DateTimeOffset lastGetHotTime;
    OrderedMap<std::string, DateTimeOffset> myDateTimes;
    DateTimeOffset lastAttendanceClientDate;
    DateTimeOffset lastVillageRewardDate;

    // --- what it owns. Teams are lists of hero ids; an empty text is an empty place.
    using Team = std::vector<std::string>;
    OrderedMap<std::string, Team> teamCharacters;  // "chapter" is the main one
    OrderedMap<std::string, Team> adventures;      // by chapter number
    std::vector<int> autoSellOption;
    std::vector<std::shared_ptr<EquipmentInfo>> equipments;
    std::vector<PickUpInfo> pickUpInfos;
    std::vector<int> randomShopIdxs;
    std::vector<std::shared_ptr<CharacterInfo>> myCharacters;
    OrderedMap<std::string, QuestInfo> myQuests;
    OrderedMap<std::string, UpgradeInfo> myUpgrades;
    std::vector<VEKNotice> notices;
    OrderedMap<int, std::string> chatBlockUsers;
    std::vector<ChatBlockInfo> chatBlocks;
    std::vector<ServerEvent> serverEvents;
    ServerEventInfo passSeason, serverEvent;
    OrderedMap<ServerEventType, ServerEvent> serverEventDict;
    OrderedMap<std::string, int> purchasedProducts;
    int totalPurchasedCash = 0;
    OrderedMap<std::string, int> periodProducts;
    int popNoticeIdx = 0;
    int guildIdx = 0;  // 0 or less: none

    // --- how far it is
    int mainQuestIdx = 0;
    int guideQuestIdx = 0;  // 0: sees the intro
    int sevenDayNum = 0;
    int attendanceDay = 0;
    int clearedChapterNum = 0, currentChapterNum = 0;
    double powerAll = 0, power5 = 0, power1 = 0;  // of all heroes, the best five, the best

    // --- known to the device only
    int unequippedCount = -1;  // -1: count again
    int chapterMonsterWaveNum = 1;
    int chapterStageLevel = 1;
    float chapterStageExp = 0;
    std::array<std::array<int, 3>, 5> chapterSkillAddLevels{};  // by place in the team and skill
    int chapterRandomSkillSeed = 0;
    float feverValue = 0, remainFeverTime = 0;  // only the server sets them, and nothing reads them
    double powerAllSaved = 0, power5Saved = 0, power1Saved = 0;

    int AllDia() const { return int(std::min<int64_t>(int64_t(dia) + cashDia, INT32_MAX)); }
    int GetIntValue(const std::string& key) const;
    int64_t GetLongValue(const std::string& key) const;
    double GetDoubleValue(const std::string& key) const { return 0; }  // there is no such counter
    // The number with that field name. Throws when there is none of that type.
    int& IntField(const std::string& name);
    int64_t& LongField(const std::string& name);
    double& DoubleField(const std::string& name);
    // Spends gems, free ones first. The caller has compared the price with Pledge::Spare.
    void SubtractDia(int price, UserLogRow log);
    int GetUnequippedEquipmentCount();
    int GetUpgrade(const std::string& key) const;
    // The team a hero is in: "chapter" when asked for, or the number of an adventure; empty: none.
    std::string GetAttrChapterTeam(const AttributeContainer& attr, bool findChapter) const;
    Team& GetTeamCharacters(const std::string& type);
    const Team* GetAdventure(int chapterNum) const;
    // Teams as the server keeps them: JSON, with null for an empty place.
    static std::string TeamsText(const OrderedMap<std::string, Team>& teams);
};
