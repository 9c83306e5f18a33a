#pragma once

#include <string>
#include <utility>
#include <vector>

// Opens the game without title and login: a player's record from a file, and on from its stage.
class BattleStart {
public:
    // The record's path below "records", without its ending.
    static void Open(const std::string& record = "tutorial-done");

    // What the battle adds to the report of a run; played sessions ask for the same by the name
    // "stage.kills".
    static std::vector<std::pair<std::string, std::string>> Report();
};
