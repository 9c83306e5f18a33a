#pragma once

#include <string>
#include <utility>
#include <vector>

struct Options;

// Opens the game without the title, as the player of a record: a file below "records", named
// without its ending.
class BattleStart {
public:
    // The record becomes the first account of the game's server; later runs on the same data folder
    // go on from what that has saved.
    static void LogIn(const Options& options, const std::string& record = "tutorial-done");
    // Straight from the file, without a login.
    static void Open(const std::string& record = "tutorial-done");

    // What played sessions may ask about the battle.
    static void OfferStates();
    // What the battle adds to the report of a run; played sessions ask for the same by the name
    // "stage.kills".
    static std::vector<std::pair<std::string, std::string>> Report();
};
