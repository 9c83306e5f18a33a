/*
 * Turns elapsed real time into whole physics steps and then runs the rest of the frame once. Two
 * remainders pass from frame to frame: `owed`, real seconds not yet lived, and Clock::stepsDue,
 * the part of a step not yet run. Actions given to Add stay registered and run in each frame,
 * while those given to Post run once. Only the posted ones are guarded by a mutex.
 */
#include "engine/loop/Loop.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Routine.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/loop/Task.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneTransitions.h"

namespace {
std::array<std::vector<std::function<void()>>, 6> phases;
std::mutex postMutex;
std::vector<std::function<void()>> posted;
double owed = 0;  // real seconds that the game has yet to live through
// Taken while statics are initialised, which happens on the thread that starts the program.
const std::thread::id mainThread = std::this_thread::get_id();

// One failing action is logged and the next still runs. Only std::exception and what derives from
// it is caught; anything else thrown goes on to the caller.
void Guarded(const std::function<void()>& action, const char* what) {
    try {
        action();
    } catch (const std::exception& error) {
        Log::Write(LogLevel::exception, std::string(what) + ": " + error.what());
    }
}

void RunPhase(Loop::Phase phase) {
    auto& actions = phases[int(phase)];
    for (size_t i = 0; i < actions.size(); ++i)
        Guarded(actions[i], "frame");
}

void RunPosted() {
    std::vector<std::function<void()>> actions;
    {
        // The lock is held for the swap only. An action may therefore call Post itself without a
        // deadlock, and what it posts waits for the next frame.
        std::lock_guard lock(postMutex);
        actions.swap(posted);
    }
    for (const auto& action : actions)
        Guarded(action, "posted work");
}
}  // namespace

bool Loop::measureSteps = false;
std::vector<float> Loop::stepMicros;

void Loop::Add(Phase phase, std::function<void()> action) {
    phases[int(phase)].push_back(std::move(action));
}

void Loop::Post(std::function<void()> action) {
    std::lock_guard lock(postMutex);
    posted.push_back(std::move(action));
}

bool Loop::OnMainThread() { return std::this_thread::get_id() == mainThread; }

void Loop::Frame(double realSeconds) {
    RunPhase(Phase::input);

    ++Clock::frame;
    // A simulated frame ignores `realSeconds` and lasts one step plus what `slept` has gathered,
    // which is set back to 0 here.
    Clock::realDelta =
        Clock::simulated ? Clock::Step + std::exchange(SimulatedDate::slept, 0) : realSeconds;
    Clock::real += Clock::realDelta;

    // The game never catches up with more than a tenth of a second at once. What is left over
    // comes with the next frames, unless the machine stood still for longer.
    constexpr double mostAtOnce = 0.1, mostOwed = 1;
    double scale = Clock::Scale();
    // After a frame of 2.5 s, 0.1 is lived now, 1 stays owed and 1.4 is dropped. While paused
    // nothing is owed, so the game doesn't race once the pause ends.
    double passed = Clock::realDelta + owed;
    double lived = std::min(passed, mostAtOnce);
    owed = scale > 0 ? std::min(passed - lived, mostOwed) : 0;
    Clock::stepsDue += lived / Clock::Step * scale;
    double gameBefore = Clock::game;
    double gameAfter = gameBefore + lived * scale;
    // Sums of fractions can end just below 1; the small tolerance keeps such a step from slipping
    // into the next frame, and the max below keeps the remainder from going negative.
    while (Clock::stepsDue >= 1 - 1e-9) {
        Clock::stepsDue = std::max(0.0, Clock::stepsDue - 1);
        // Multiplied from the count instead of added up, so rounding errors don't gather over a
        // long run.
        Clock::stepTime = double(++Clock::steps) * Clock::Step;
        // During a step the game clock shows the step's time, but held within this frame's span,
        // so it never runs backwards.
        Clock::game = std::max(gameBefore, std::min(Clock::stepTime, gameAfter));
        auto start = measureSteps ? std::chrono::steady_clock::now()
                                  : std::chrono::steady_clock::time_point();
        Clock::inStep = true;
        SceneTransitions::RunFirstRuns();
        SceneTransitions::RunSteps();
        Clock::inStep = false;
        if (measureSteps)
            stepMicros.push_back(
                std::chrono::duration<float, std::micro>(std::chrono::steady_clock::now() - start)
                    .count());
        // A pause taken inside a step stops the others of this frame.
        if (Clock::Scale() == 0) {
            // Game time stays where this step put it, and clearing stepsDue ends the loop.
            gameAfter = Clock::game;
            Clock::stepsDue = 0;
        }
    }
    Clock::game = gameAfter;
    Clock::gameDelta = gameAfter - gameBefore;

    SceneTransitions::RunFirstRuns();
    SceneTransitions::RunFrames();
    RunPhase(Phase::events);
    Routines::Run(false);
    Tasks::Run(LoopTiming::update);
    RunPosted();
    RunPhase(Phase::tasks);
    Tweens::Run();
    RunPhase(Phase::tweens);
    SceneTransitions::RunLateFrames();
    Tasks::Run(LoopTiming::last);
    RunPhase(Phase::layout);
    RunPhase(Phase::draw);
    // The second pass, for routines that wait for the end of the frame; the first one passed them
    // by.
    Routines::Run(true);
    Scenes::ReleaseDestroyed();
    Guarded([] { Scenes::RunLoads(); }, "scene load");
}

bool Loop::IsBehind() { return owed > 1e-6; }

void Loop::Run(double seconds) {
    bool before = Clock::simulated;
    Clock::simulated = true;
    // Rounded, because the quotient may come out just under a whole number: 1 s is 50 frames.
    for (int64_t i = 0, frames = std::llround(seconds / Clock::Step); i < frames; ++i)
        Frame();
    Clock::simulated = before;
}

// Actions registered with Add survive. The program-load actions come last, since anything they
// start, post or set on the clock would be wiped by the lines above.
void Loop::Restart() {
    Scenes::Clear();
    SceneTransitions::Restart();
    Routines::Clear();
    Tasks::Clear();
    Tweens::Clear();
    {
        std::lock_guard lock(postMutex);
        posted.clear();
    }
    Clock::Reset();
    owed = 0;
    AtProgramLoad::RunAll();
}
