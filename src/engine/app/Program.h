#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/Options.h"

class Renderer;

// The run of a program: window, loop, pictures and report as the options say.
class Program {
public:
    // What the game adds to the engine's part of a run.
    struct Game {
        std::function<void(const Options&)> start;  // opens the first scene
        // More lines for the report: names and values that are JSON already.
        std::function<std::vector<std::pair<std::string, std::string>>()> report;
        // Tells the player of a broken file, in a program that has begun anew without any scene.
        std::function<void(const Options&, const std::string& problem)> showBrokenFile;
        std::string icon;  // of the window: a picture among the resources
    };

    // Answers the exit code.
    static int Run(const std::vector<std::string>& arguments, const Game& game);

    // The renderer of this run; null in tests without one.
    static Renderer* GetRenderer();
    static void UseRenderer(Renderer* renderer);

    // Whether a player, or a session in a player's place, looks at this run.
    inline static bool isWatched = false;

    // Draws what the cameras see and the interface over it.
    static void DrawFrame(Renderer& renderer);
    // Draws in the middle of a frame, so that the player sees why the window is about to stand.
    static void DrawNow();

    // What draws the interface; the interface's own room fills it in.
    inline static std::function<void(Renderer&)> drawInterface;

    // Draws now and saves it; false when that can't be.
    static bool SavePicture(const std::string& file);
};
