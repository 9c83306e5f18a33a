#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Enums.h"

ENUM(ClockKind, game, real)

// The two clocks. Game time runs at the product of its factors and stands still while anybody holds
// a pause; real time never stops. Every delay, wait and tween says which one it follows.
class Clock {
public:
    static constexpr double Step = 0.02;  // a physics step, in seconds of game time

    static double Now(ClockKind kind) { return kind == ClockKind::game ? game : real; }
    static float Delta(ClockKind kind) {
        return float(kind == ClockKind::game ? gameDelta : realDelta);
    }
    static double GameTime() { return game; }
    static double RealTime() { return real; }
    static float GameDelta() { return float(gameDelta); }
    static float RealDelta() { return float(realDelta); }
    static double StepTime() { return stepTime; }  // game time of the physics step that runs now
    static int64_t Frame() { return frame; }
    static int64_t Steps() { return steps; }
    static bool InStep() { return inStep; }
    // How much of the way between the last two steps lies behind this frame. The frames of a
    // simulated run stand on the last one.
    static float StepShare() { return simulated ? 1 : float(stepsDue); }

    // The scale of game time: all factors multiplied, 0 while paused.
    static double Scale();
    static void SetFactor(std::string_view name, double factor);
    static double Factor(std::string_view name);  // 1 when nobody set it
    // A pause belongs to its reason; others that still hold keep the clock standing.
    static void Pause(std::string_view reason);
    static void Resume(std::string_view reason);
    static bool IsPaused(std::string_view reason);

    // In a simulated run every frame lasts 0.02 s of real time, whatever the machine manages.
    static bool simulated;

    static void Reset();

private:
    friend class Loop;
    static double game, real, gameDelta, realDelta, stepTime, stepsDue;
    static int64_t frame, steps;
    static bool inStep;
};
