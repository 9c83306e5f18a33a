#pragma once

#include "server/actions/Call.h"

// Most goods and their prices are the game's affair, which saves both together. What the server
// itself gives is there at once, so the server takes the price as well: a game that is killed
// before it hears the answer would never pay. One that does hear it pays too, and saves the balance
// that is then left; nothing is paid twice.
namespace server::payments {

// They take at most what is there and refuse nobody: where it must suffice, Require it before.
void TakeGems(Call& call, int price);  // free ones first, as the game does
void TakeGuildCoins(Call& call, int price);
void TakeMaterial(Call& call, const std::string& id, int64_t price);

// Around the writing of a save. Its purses are those that the game knows: what it had not heard of
// when it wrote them is taken from them again.
void GiveBack(Call& call);
void TakeUnheard(Call& call);

}  // namespace server::payments
