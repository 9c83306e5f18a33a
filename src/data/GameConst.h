/*
 * Holds the numbers, ids and label tables that the rules of the game look up, along with a few
 * members that change at run time. The constexpr values are usable at compile time; the colours,
 * SubRankRanks and the changeable members are defined in the source file or filled there. Several
 * arrays belong together by index, such as rank letters and their colours, so an entry inserted
 * into one shifts it against its partner. The guild labels need a call of ConstInit before they
 * are read.
 */
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "data/enums/Rank.h"
#include "engine/math/Color.h"

// The values that the game fixes in code. Times are in seconds.
class GameConst {
public:
    // Builds the labels that follow the language; runs at the start and at every change of it.
    static void ConstInit();

    // Heroes, monsters and the team.
    static constexpr int MaxHunterLevel = 348;
    // Also the last index of GradeIncreaseRates, whose ten entries run from 0 to 9; a higher grade
    // needs another rate there.
    static constexpr int CharacterMaxGrade = 9;
    // Nine entries, so the last valid index is 8, one below CharacterMaxGrade.
    static constexpr std::array CharacterUpgradeStarPrice{0, 5, 15, 50, 100, 200, 400, 800, 2400};
    static constexpr int CharacterMaxEquipmentSlot = 3;
    static constexpr int MaxTeamCharacterCount = 5;
    // By star grade; a hero without a star is as strong as one with the first.
    static constexpr std::array GradeIncreaseRates{1.0,  1.0,  1.25, 1.56, 1.95,
                                                   2.44, 3.05, 3.81, 4.77, 5.96};
    static constexpr int CharacterSpecialResetPrice = 1000;
    static constexpr int CharacterSpecialTotalMaxLevel = 2000;
    static constexpr std::array AbilityPrices{100, 100, 300, 600, 1200, 2400};
    // Seven entries against the six of AbilityPrices and AbilityRankUpRates, so an index that is
    // valid here can run past the end of those two.
    static constexpr std::array AbilityLockedPriceMod{1, 2, 6, 18, 64, 128, 0};
    // Fractions of one, where VEKReward keeps its chances in percent: 0.05f here corresponds to 5
    // there.
    static constexpr std::array AbilityRankUpRates{1.f, 0.05f, 0.02f, 0.01f, 0.005f, 0.001f};
    // Only eight entries against a MonsterUpgradeMaxLevel of 100, so a level cannot serve as the
    // index directly.
    static constexpr std::array MonsterUpgradePrices{10, 20, 50, 100, 200, 300, 500, 750};
    static constexpr int MonsterUpgradeMaxLevel = 100;
    static constexpr double BaseCriticalValue = 1.5;

    // Bag, battles and time.
    static constexpr int MaxEquipmentCount = 250;
    static constexpr float BattleBossTime = 120;
    static constexpr float BattleGuildTime = 180;
    static constexpr int GuildBattleMaxTicket = 2;
    static constexpr int GuildDefenseMaxTicket = 1;
    static constexpr int DayMemoryMarbles = 2;
    static constexpr float AdventureRewardTime = 60;
    static constexpr float MinOffLineRewardTime = 60;
    // The suffix f matters: the float nearest to 0.24 lies slightly below it, so 1000 times the
    // rate stays just under 240 and loses its fraction to become 239. A plain 0.24 would change
    // the payout.
    static constexpr double IngotRate = 0.24f;  // in single precision: 1000 gold give 239 ingots
    static constexpr float ResearchDungeonBaseTime = 90;
    static constexpr float ResearchDungeonMultiplyTime = 2;
    // 82800 seconds are 23 hours.
    static constexpr float ResearchDungeonMaxTime = 82800;
    static constexpr float ResearchDungeonCompletePriceRate = 0.02f;
    static constexpr float CheckEventAndNoticeTime = 20;
    // Two hours; the dice below wait eight.
    static constexpr float RouletteAdTime = 7200;
    static constexpr float DiceAdTime = 28800;

    // Rank letters, weakest first, with the colours they are written in.
    static constexpr std::array<std::string_view, 12> EquipmentRankStrs{
        "F", "D", "C", "B", "A", "AA", "AAA", "AAA+", "S", "SS", "SSS", "SSS+"};
    static const std::array<Color, 12> EquipmentRankColors;
    // Not interchangeable with EquipmentRankStrs: "N" comes first and the steps "AA" to "AAA+" are
    // absent, so "S" has index 6 here and 8 there.
    static constexpr std::array<std::string_view, 10> SimpleRankStrs{"N", "F", "D",  "C",   "B",
                                                                     "A", "S", "SS", "SSS", "SSS+"};
    static const std::array<Color, 10> SimpleRankColors;
    // Four steps to each of eight letters, so index / 4 gives the letter and index % 4 the step:
    // 22 is letter 5 (S) and step 2, "SSS".
    static constexpr std::array<std::string_view, 32> SubRankStrs{
        "F",    "FF",   "FFF", "FFF+", "D",    "DD",   "DDD", "DDD+", "C",    "CC",  "CCC",
        "CCC+", "B",    "BB",  "BBB",  "BBB+", "A",    "AA",  "AAA",  "AAA+", "S",   "SS",
        "SSS",  "SSS+", "R",   "RR",   "RRR",  "RRR+", "U",   "UU",   "UUU",  "UUU+"};
    static const std::array<Rank, 32> SubRankRanks;

    // Summons: prices, experience and mileage of 1, 10 and 50 at once.
    static constexpr int MaxCeilingCount = 200;
    // 100 for each summon whatever the batch, so 50 at once cost 5000 without a discount;
    // equipment likewise stays at 20 each.
    static constexpr std::array SummonCharacterPrices{100, 1000, 5000};
    static constexpr std::array SummonEquipmentPrices{20, 200, 1000};
    static constexpr std::array SummonExps{1, 10, 50};
    // A single summon earns nothing here, so ten singles give 0 where one batch of ten gives 4.
    // The second mileage gives 2 for each summon in all three batches.
    static constexpr std::array SummonRewardMileages1{0, 4, 20};
    static constexpr std::array SummonRewardMileages2{2, 20, 100};
    // Eleven entries, one more than SummonCharacterDiaRewards has, so the two cannot share the
    // full range of an index.
    static constexpr std::array SummonCharacterNeedExps{0,   100,  200,  300,  400, 600,
                                                        800, 1000, 1200, 1500, 2000};
    // Index times 100, from 0 to 20. SummonEquipmentExtractionRewards has twenty entries and
    // starts at 100, so its index 0 holds the amount found at index 1 here.
    static constexpr std::array SummonEquipmentNeedExps{0,    100,  200,  300,  400,  500,  600,
                                                        700,  800,  900,  1000, 1100, 1200, 1300,
                                                        1400, 1500, 1600, 1700, 1800, 1900, 2000};
    static constexpr std::array SummonCharacterDiaRewards{50,  100, 150, 200, 270,
                                                          320, 350, 360, 375, 500};
    static constexpr std::array SummonEquipmentExtractionRewards{
        100,  200,  300,  400,  500,  600,  700,  800,  900,  1000,
        1100, 1200, 1300, 1400, 1500, 1600, 1700, 1800, 1900, 2000};

    // Mission pass, attendance and shop.
    static constexpr std::string_view BattlePassId = "battle_pass";
    static constexpr int MissionLevelUpExp = 100;
    static constexpr int BattlePassItemOpenPrice = 30;
    // The coins and the free and paid ids share an index: 0 for the first pass, 1 for the second.
    // The first ids carry no number, so an id cannot be formed by appending one.
    static constexpr std::array<std::string_view, 2> MissionCoins{"missionCoin", "missionCoin2"};
    static constexpr std::array<std::string_view, 2> MissionPassFrees{"missionPassFree",
                                                                      "missionPass2Free"};
    static constexpr std::array<std::string_view, 2> MissionPassCashs{"missionPassCash",
                                                                      "missionPass2Cash"};
    static constexpr int StarterAttendanceOpenPrice = 50;
    static constexpr std::string_view ShopMembershipId = "membership";
    static constexpr int NanoAIdx = 76;
    static constexpr int JournalIdx = 54;
    // By rank class; the first class gives no fragment.
    static constexpr std::array<std::string_view, 5> AlchemizeEquipmentRewardIds1{
        "enchantPowder1", "enchantPowder2", "enchantPowder3", "enchantPowder4", "enchantPowder5"};
    static constexpr std::array<std::string_view, 5> AlchemizeEquipmentRewardIds2{
        "", "weaponFragment2", "weaponFragment3", "weaponFragment4", "weaponFragment5"};

    // Guild and chat.
    static constexpr int GuildNameLength = 16;
    static constexpr int GuildDescLength = 60;
    static constexpr int GuildNoticeLength = 60;
    static constexpr int GuildSetUpPrice = 5000;
    static constexpr int GuildRenamePrice = 5000;
    static constexpr int GuildBaseHumanNum = 30;
    static constexpr int GuildNeedExpPerLevel = 1000;
    static constexpr int GuildDailyQuestReward = 20;
    static constexpr int BaseGuildBuffActiveCount = 60000;
    // In the order ConstInit fills them: 0 the guild master, 1 the deputy, 2 an ordinary member.
    static std::vector<std::string> GuildRankStrs;  // empty before the first ConstInit
    // 0 joins at once, 1 needs approval, 2 is private; empty before the first ConstInit as well.
    static std::vector<std::string> GuildJoinTypeStrs;
    static constexpr std::string_view GuildChatColor = "#ACFFA0";
    static constexpr std::string_view GuildChatColorSpeechBubble = "#3D8033";
    static constexpr int MaxChatBlockNum = 30;

    // Set by the test start-up: strong heroes, no rewards, no guide, nothing saved.
    static bool cheatUseTestChar;
    ENUM_MEMBER(CheatInvincibleMode, None, Both, EnemyAttackZero, OurForceAttackHigh,
                EnemyAttackHigh, OurForceAttackZero)
    static CheatInvincibleMode cheatInvincibleMode;
};
