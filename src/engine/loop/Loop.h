#pragma once

#include <functional>
#include <vector>

// One frame after another, each in the same order:
//   input; physics steps of 0.02 s with due first runs before each; due first runs and frame hooks;
//   key, pointer and text events; routines, tasks, due calls, work from other threads; tweens;
//   late hooks; tasks of the last timing; layout; drawing; release of what was destroyed, and scene
//   loads.
class Loop {
public:
    // `realSeconds` since the last frame; ignored in a simulated run.
    static void Frame(double realSeconds = 0.02);
    // Frames take so long that the game has fallen behind and is catching up.
    static bool IsBehind();
    // Simulated frames for tests: so many seconds of real time.
    static void Run(double seconds);

    // Parts of the engine that take their turn in each frame, in order of registration.
    enum class Phase { input, events, tasks, tweens, layout, draw };
    static void Add(Phase phase, std::function<void()> action);

    // From any thread: runs on the main loop, in the order of handing over.
    static void Post(std::function<void()> action);
    static bool OnMainThread();

    // How long each physics step took, when somebody wants to know.
    static bool measureSteps;
    static std::vector<float> stepMicros;

    // Brings clocks, scenes, routines and static state back to the first moment of the program.
    static void Restart();
};
