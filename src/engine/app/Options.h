#pragma once

#include <string>
#include <vector>

// What the command line asks for.
struct Options {
    bool help = false;
    bool headless = false;
    std::string scene;
    std::string language;  // empty: the one stored on the device
    std::string country;   // empty: that of the system's language
    int width = 1280, height = 720;
    int samples = 0;  // edge smoothing of the world; 0: what the graphics driver can well do
    bool seeded = false;
    unsigned long long seed = 0;
    double seconds = 0;  // of simulated real time; 0: until the player ends it
    double speed = 0;    // 0: real time; below 0: as fast as the machine can
    struct Picture {
        double at;
        std::string file;
    };
    std::vector<Picture> pictures;  // by time
    std::string play;
    std::string player;  // whose steps this process takes in a session with several players
    int life = 0;        // which part of a session with restarts this process plays, from 1
    std::string report;
    std::string data;            // empty: the user's folder; in a simulated run a passing one
    std::string server;          // empty: the game starts its own
    std::string serverSettings;  // of the game's own server
    bool lag = false;            // answers come late
    bool doubleClicks = false;   // for each tap of a played session

    // Every frame lasts the same then, whatever the machine manages.
    bool Simulated() const { return headless || seeded || speed != 0 || !play.empty(); }
    // A player, or a session in a player's place, reads what is on the screen.
    bool Watched() const { return !headless || !play.empty(); }

    // Throws std::runtime_error with one clear line for whatever it can't follow.
    static Options Parse(const std::vector<std::string>& arguments);
    static const char* Help();
};
