// From the command to the title, on a new machine, with the game's own server and drawn by the
// machine's driver:
//
//   LaunchBenchmark
//
// The loading bar takes two seconds however fast the work is. What is measured is the work: the
// frames follow each other at once, and the two screens are drawn once each. Promised: below 1.5
// seconds. A player waits for the bar instead of the work behind it; that figure is given too.

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "app/Game.h"
#include "app/Initializer.h"
#include "engine/app/Program.h"
#include "engine/gfx/Renderer.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "engine/scene/Scene.h"

int main() {
    using Time = std::chrono::steady_clock;
    const Time::time_point began = Time::now();
    auto passed = [&] { return std::chrono::duration<double>(Time::now() - began).count(); };
    auto drawn = [&] {
        Program::DrawFrame(*Program::GetRenderer());
        Program::GetRenderer()->ReadPicture();  // waits for the driver
        return passed();
    };
    double barShown = 0, barFull = 0, title = 0;
    Loop::Add(Loop::Phase::draw, [&] {
        if (Scenes::Active().name == "LoadingScene") {
            barShown = barShown > 0 ? barShown : drawn();
            barFull = passed();
        } else if (title == 0 && Initializer::Instance && Initializer::Instance->loadResult) {
            title = drawn();
        }
    });
    // Only a run that takes a picture has a driver.
    const std::filesystem::path folder = DataFolder::MakeTemporary();
    int failed = Game::Main({"--headless", "--speed", "max", "--seconds", "2.2", "--picture",
                             "2.2:" + (folder / "title.png").string()});
    remove_all(folder);
    constexpr double bar = 2;
    double behindBar = barFull - barShown;
    std::printf("to the loading screen %.2f s, behind its bar %.2f s, then to the title %.2f s\n",
                barShown, behindBar, title - barFull);
    std::printf("from the command to the title: %.2f s, with the bar's wait %.2f s\n", title,
                title + std::max(0.0, bar - behindBar));
    return failed || title == 0 || title > 1.5;
}
