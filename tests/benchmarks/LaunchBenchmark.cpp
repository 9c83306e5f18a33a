// From the command to the title, on a new machine, with the game's own server and drawn by the
// machine's driver:
//
//   LaunchBenchmark
//
// The loading bar takes two seconds however fast the work is. What is measured is the work: the
// frames follow each other at once, and the two screens are drawn once each. Promised: below 1.5
// seconds.

#include <chrono>
#include <cstdio>

#include "app/Game.h"
#include "engine/res/DataFolder.h"

int main() {
    using Time = std::chrono::steady_clock;
    const std::filesystem::path folder = DataFolder::MakeTemporary();
    const Time::time_point began = Time::now();
    int failed = Game::Main({"--headless", "--speed", "max", "--seconds", "2.2", "--picture",
                             "1:" + (folder / "loading.png").string(), "--picture",
                             "2.2:" + (folder / "title.png").string()});
    double seconds = std::chrono::duration<double>(Time::now() - began).count();
    remove_all(folder);
    std::printf("from the command to the title and out again: %.2f s\n", seconds);
    return failed || seconds > 1.5;
}
