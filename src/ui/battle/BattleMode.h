#pragma once

#include <string>

#include "data/VEKReward.h"
#include "data/enums/BattleType.h"

class ChapterCsvData;
class Label;
class UserInfo;

// What the screens know of a kind of battle that takes tickets.
struct BattleMode {
    BattleType type;
    const char* title;       // in Korean; null for those of the guild
    const char* ticketName;  // the field's name, by which its changes are told
    int UserInfo::* ticket;
    int UserInfo::* cleared;  // the highest level; null where there are no levels
    VEKReward::Type ticketType, prize;

    // Null for the field and the satellite.
    static const BattleMode* Find(BattleType type);
    // Only the five kinds that a player enters alone.
    static const BattleMode* FindDungeon(BattleType type);

    static int TicketsOf(BattleType type);
    static int ClearedOf(BattleType type);
};

// What a team must bring to enter a stage or a level of a dungeon, and what it should bring.
struct PowerLimits {
    double entry = 0, recommended = 0;

    static PowerLimits Of(const ChapterCsvData& chapter, int level);
    // Each is green when `power` reaches it, else red.
    void Show(Label& textEntry, Label& textRecommended, double power) const;
};

// What stands between the player and a battle. Each check that fails says why in a toast.
namespace BattleEntry {
// While the guide shows a lesson, only the lessons named may start a battle.
bool CheckGuide(std::initializer_list<int> lessons);
bool CheckPower(double power, double needed);
bool CheckTickets(int owned, int needed = 1);
bool CheckInventory();
bool CheckNoDungeonRuns();
}  // namespace BattleEntry
