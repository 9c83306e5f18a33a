#pragma once

#include <optional>

#include "server/settings/Settings.h"
#include "server/store/Player.h"

// The change of the day takes two steps. The server answers the game's question without changing
// the record, and takes the day over when the game reports that it has reset its own. A crash in
// between therefore costs nothing: the next login asks again.
namespace server {

// The date that an attendance asked for now gets; none when the player has had today's.
std::optional<Time> AttendanceDate(const Player& player, Time now);

Json AttendanceReply(const Settings& settings, const Player& player, Time date);

// Notes that the game begins this day as soon as it hears the answer.
void AnswerDay(const Settings& settings, Player& player, Time date);

// Takes over the day that was answered last. False when that has been done already.
bool TakeOverDay(const Settings& settings, Player& player);

}  // namespace server
