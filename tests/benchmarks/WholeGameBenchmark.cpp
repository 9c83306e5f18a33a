// What the whole game costs, with all its screens and its server:
//
//   WholeGameBenchmark hour [RECORD]      an hour of battle, and one frame of it without drawing
//   WholeGameBenchmark screens [SESSION]  the slowest frame while each screen opens, without
//   drawing WholeGameBenchmark memory [SESSION]   with the software driver: after that session,
//   then for a day
//
// Promised: the hour below 10 s, its frame below 0.5 ms, a screen below 16 ms, memory below 400 MB
// and flat.

#include <time.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <optional>
#include <sstream>

#include "app/Game.h"
#include "engine/app/Program.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "ui/framework/BaseFrame.h"

namespace {
using Words = std::vector<std::string>;
constexpr double hour = 3600;
constexpr double opening = 0.6;  // seconds until a screen has faded in

// Of this thread's work: what a frame waits for the server in a simulated run, no player waits.
double Milliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double Megabytes() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * 4096 / 1e6;
}

int Play(Words options) {
    options.insert(options.end(), {"--headless", "--speed", "max"});
    return Game::Main(options);
}

// Plays a session in this one process, where a restart only lets the time pass, and then `more`.
int PlaySession(const std::filesystem::path& session, const std::string& more = "") {
    const std::string run = "# Run with ", include = "include ", restart = "restart ";
    const char* copy = BUILD_DIR "/benchmark-session.txt";
    Words options{"--play", copy};
    std::ifstream lines(session);
    std::ofstream steps(copy);
    for (std::string line; std::getline(lines, line); steps << line << "\n")
        if (line.starts_with(run)) {
            std::istringstream words(line.substr(run.size()));
            options.insert(options.end(), std::istream_iterator<std::string>(words), {});
        } else if (line.starts_with(include)) {
            line.insert(include.size(), absolute(session).parent_path() / "");
        } else if (line.starts_with(restart)) {
            line.replace(0, restart.size(), "later ");
        }
    steps << more << std::flush;
    return Play(options);
}

// Tells what each frame took, with the list of what the interface would draw, and without the
// session's search for the place that it taps.
void TimeFrames(std::function<void(double)> tell) {
    static std::optional<double> began;
    Loop::Add(Loop::Phase::draw, [tell] {
        static UiDrawList list;
        list.Clear();
        Canvas::DrawAll(list);
        if (began)
            tell(Milliseconds() - *began);
        else
            Loop::Add(Loop::Phase::input, [] { began = Milliseconds(); });
    });
}

// Tells each screen that is open now and was not in the frame before.
void WatchScreens(const std::function<void(const std::string&)>& opened) {
    static std::vector<Ref<BaseFrame>> before;
    std::vector<Ref<BaseFrame>> now;
    if (SceneObject* canvas = Scenes::Find("/MasterCanvas"))
        for (BaseFrame* screen : canvas->GetComponentsInChildren<BaseFrame>())
            if (!screen->IsHidden()) {
                now.push_back(screen);
                if (std::ranges::find(before, screen, &Ref<BaseFrame>::Get) == before.end())
                    opened(screen->object->name);
            }
    before = now;
}

int Hour(const std::string& record) {
    auto began = std::chrono::steady_clock::now();
    int failed = Play({"--scene", "battle/" + record, "--seconds", "3600"});
    std::printf("an hour: %.1f s\n",
                std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count());
    std::vector<double> frames;
    TimeFrames([&](double took) { frames.push_back(took); });
    failed |= Play({"--scene", "battle/" + record, "--seconds", "600"});
    if (failed)
        return failed;
    std::ranges::sort(frames);
    std::printf("a frame: %.3f ms in the middle, %.3f ms at the 99th of 100\n",
                frames[frames.size() / 2], frames[frames.size() * 99 / 100]);
    return 0;
}

int Screens(const std::string& session) {
    std::map<std::string, double> slowest;
    std::string last;
    double openedAt = 0;
    TimeFrames([&](double took) {
        WatchScreens([&](const std::string& name) {
            // What greets the player opens in the frames that start the fight.
            last = Clock::RealTime() < 1 ? "" : name;
            openedAt = Clock::RealTime();
        });
        if (!last.empty() && Clock::RealTime() < openedAt + opening)
            slowest[last] = std::max(slowest[last], took);
    });
    int failed = PlaySession(session);
    for (const auto& [name, took] : slowest)
        std::printf("%-36s opens in %5.2f ms%s\n", name.c_str(), took, took < 16 ? "" : "  !");
    return failed;
}

int Memory(const std::string& session) {
    double drawAt = 0, tellAt = hour;
    Loop::Add(Loop::Phase::draw, [&] {
        double now = Clock::RealTime();
        if (now < hour)
            WatchScreens([&](const std::string&) { drawAt = now + opening / 2; });
        if (now >= drawAt) {
            Program::DrawFrame(*Program::GetRenderer());
            drawAt = now + (now < hour / 10 ? 1 : 60);
        }
        if (now >= tellAt) {
            std::printf("hour %2.0f: %.0f MB, %d objects\n", tellAt / hour, Megabytes(),
                        Scenes::CountObjects());
            std::fflush(stdout);
            tellAt += hour;
        }
    });
    // Only a session that takes a picture gets a driver.
    return PlaySession(session, "picture " BUILD_DIR "/benchmark.png\nwait 86400\n");
}
}  // namespace

int main(int count, char** words) {
    std::string what = count > 1 ? words[1] : "hour";
    if (what == "hour")
        return Hour(count > 2 ? words[2] : "tutorial-done");
    std::string session = count > 2 ? words[2] : "tests/played/every-door.txt";
    return what == "memory" ? Memory(session) : Screens(session);
}
