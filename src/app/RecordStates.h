#pragma once

// Lets played sessions look into the player's record: "user.dia" as the game has it, "saved.dia" as
// the server has it.
class RecordStates {
public:
    static void Offer();
};
