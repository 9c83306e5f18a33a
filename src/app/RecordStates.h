#pragma once

#include <string>

// Lets played sessions look into the player's record: "user.dia" as the game has it, "saved.dia" as
// the server has it.
class RecordStates {
public:
    static void Offer();
    // Where the record of the game is not the one that the server has, a line each.
    static std::string Differences();
};
