#pragma once

#include "server/store/Player.h"
#include "server/store/Standings.h"

// What a made-up player has done follows from number, power and date; nothing of it is kept.
namespace server::madeUp {

constexpr bool Is(int userIdx) { return userIdx < firstUserIdx; }

// Sets the powers and the chapter of the `rung`-th weakest of `rungs` players. The rungs lie evenly
// on a logarithmic scale from the first stage to the last. All grow by 1 % on the first day, ever
// more slowly after it, and by half in the end.
void SetStrength(Player& player, int rung, int rungs, int64_t days);

Time LastSeen(int userIdx, Time now);  // `now` for a third of them
std::string Portrait(int userIdx);     // the first hero of the team battle's row
double BossDamage(const Standing& player, Time period);
std::optional<double> DefenseSeconds(const Standing& player, int defenseNum);  // none: too weak
Json TeamBattleRow(const Standing& player);

}  // namespace server::madeUp
