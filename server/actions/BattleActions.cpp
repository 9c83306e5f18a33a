#include "server/actions/Action.h"

// Battles against other players and their settlements. The game has screens for them, but no such
// battle can be fought, so there is never anything to pay.
namespace server {
namespace {

void CheckBossTime(Call&) { throw Refusal{reasons::notYet}; }

void EndBattle(Call& call) {
    call.reply =
        Json::Object({{"addGold", 0.0}, {"rewardDia", 0}, {"pvpPoint", 0}, {"rewardPoint", 0}});
}

void Settle(Call& call, const char* dayNum) {
    call.player.counters[dayNum] = std::max(0, call.Int(dayNum));
}

constexpr Action actions[] = {
    {"/checkBossTime", CheckBossTime},
    {"/endBattle", EndBattle},
    {"/calcGuildBattle", [](Call& call) { Settle(call, "guildBattleDayNum"); }},
    {"/calcDayBoss", [](Call& call) { Settle(call, "bossDayNum"); }},
    {"/calcChapterRank", [](Call& call) { Settle(call, "chapterDayNum"); }}};
}  // namespace

Actions BattleActions() { return actions; }

}  // namespace server
