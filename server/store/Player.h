#pragma once

#include <span>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"
#include "server/base/Calendar.h"

namespace server {

constexpr int firstUserIdx = 1001;          // the numbers below are those of made-up players
constexpr Time longestAbsence = 12 * hour;  // that rest and adventures pay for
constexpr Time clockLead = 10;              // so far a game's clock may be ahead of the server's

// The last text that the player was allowed to say.
struct ChatPermit {
    FIELDS(ChatPermit, message, guildIdx, rank, time, published)
    std::string message;
    int guildIdx = 0;  // 0: to everybody
    int rank = -1;
    Time time = never;
    bool published = true;
};

// What the server has taken for something that it gave, until a save tells that the game has paid.
struct Payment {
    FIELDS(Payment, request, material, price, taken, takenCash)
    int64_t request = 0;        // the number of the one that it was for
    std::string material = {};  // or a counter; empty: gems
    int64_t price = 0;
    int64_t taken = 0, takenCash = 0;  // less than the price if there was less; gems of both kinds
};

// An account. Its heroes, items, quests, upgrades, mails and guild have tables of their own.
struct Player {
    FIELDS(Player, userIdx, userId, tokenHash, firebaseId, loginType, loginKeyNum, authKeyNum,
           authKeyHash, email, fcmToken, language, timeOffset, timeOffsetMinutes, name,
           nickChangeCount, consentTimes, removeAccountTime, dropAt, counters, damages, powerAll,
           power5, power1, profileImageId, calledTitleKey, teamCharacters, adventures,
           autoSellOption, randomShopIdxs, createdDate, savedDateTime, adventureRewardTime,
           lastAttendanceDate, lastAttendanceClientDate, lastVillageRewardDate, lastRewardAdTime,
           rewardAdAllowed, lastGetHotTime, myDateTimes, answeredAttendance, attendanceDay,
           sevenDayNum, answeredVillageReward, passSeason, serverEvent, purchasedProducts,
           periodProducts, purchasedAhead, periodAhead, totalPurchasedCash, gemBonusRound, coupons,
           payments, chatBlocks, chat, lastSeen, loggedOut, away, awayAnswered, awayRequest,
           newestRequest, requestsBefore, overtakenAfter, leftWith, actHash, logHash, served,
           sentAwayBy)
    using Counts = OrderedMap<std::string, int>;
    using Teams = OrderedMap<std::string, std::vector<std::string>>;  // "" is an empty place

    // --- who it is
    int userIdx = 0;
    std::string userId, tokenHash, firebaseId, loginType;
    int loginKeyNum = 0, authKeyNum = 0;
    std::string authKeyHash, email, fcmToken, language, name;
    int timeOffset = serverOffset, timeOffsetMinutes = 0;  // of the player's clock
    int nickChangeCount = 0;
    OrderedMap<std::string, std::string> consentTimes;
    Time removeAccountTime = never;  // when the player asked for it
    Time dropAt = 0;                 // when the account is removed; 0: it stays

    // --- what the game saves, and the other numbers of its record by their names there
    OrderedMap<std::string, int64_t> counters;
    OrderedMap<std::string, double> damages;
    double powerAll = 0, power5 = 0, power1 = 0;
    std::string profileImageId, calledTitleKey;
    Teams teamCharacters, adventures;
    std::vector<int> autoSellOption, randomShopIdxs;

    // --- times
    Time createdDate = never, savedDateTime = never, adventureRewardTime = never;
    Time lastAttendanceDate = never, lastAttendanceClientDate = never;
    Time lastVillageRewardDate = never, lastRewardAdTime = never, lastGetHotTime = never;
    Time rewardAdAllowed = never;  // when the advertisement began that has not been paid yet
    OrderedMap<std::string, Time> myDateTimes;  // starts of researches, ends of buffs

    // --- the day
    Time answeredAttendance = never;
    int attendanceDay = 0, sevenDayNum = -1;
    Time answeredVillageReward = never;  // taken with the save that brings the prizes
    Season passSeason, serverEvent;      // as last handed out, which need not be today's

    // --- the shop
    Counts purchasedProducts, periodProducts;
    // The same as the game has them that has heard of a new day and not reported it yet.
    Counts purchasedAhead, periodAhead;
    int totalPurchasedCash = 0;
    int gemBonusRound = 0;
    OrderedMap<std::string, Time> coupons;
    std::vector<Payment> payments;  // of this session

    // --- the others
    OrderedMap<int, std::string> chatBlocks;
    ChatPermit chat;

    // --- requests
    Time lastSeen = never;
    bool loggedOut = false;
    Time away = 0;            // seconds of rest that have not been paid
    Time awayAnswered = 0;    // how many of them the game is about to pay
    int64_t awayRequest = 0;  // the number of the request that they were the answer to
    // The highest number of this session's requests, and a bit for each of those before it.
    int64_t newestRequest = 0, requestsBefore = 0;
    int64_t overtakenAfter = 0;  // a long queue was overtaken that begins after this one; 0: none
    int64_t leftWith = 0;        // the number of the save with which the game has left
    std::string actHash;         // of a request that counted something and whose reply may be lost
    std::string logHash;         // of the last rows of the log
    std::vector<std::string> served;  // gifts and bans that come once
    std::string sentAwayBy;           // such a ban, until the next login shows that it was heard

    int64_t Counter(std::string_view key) const;
    bool IsLeaving() const { return removeAccountTime != never; }
    bool MarkOnce(const std::string& what);  // true the first time
};

// The counters that a save may set.
std::span<const std::string_view> SavedCounters();
bool IsSavedCounter(std::string_view key);
// The numbers of the record that no save may set.
std::span<const std::string_view> KeptCounters();
std::span<const std::string_view> KeptDamages();
// The dates that stand in the record as they are, with their names there.
std::span<const std::pair<std::string_view, Time Player::*>> RecordDates();

}  // namespace server
