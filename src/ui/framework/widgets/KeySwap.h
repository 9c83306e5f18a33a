#pragma once

#include "engine/loop/Clock.h"

// One key has taken the place of another that is tapped on and on. It answers only after a pause:
// until then the taps are meant for the other one.
class KeySwap {
public:
    void Happened() { lastTap = Clock::RealTime(); }

    // Asked by each tap on the new key.
    bool IsTappedOn() {
        constexpr double pause = .5;
        double now = Clock::RealTime();
        bool tappedOn = now > lastTap && now < lastTap + pause;
        if (tappedOn)
            lastTap = now;
        return tappedOn;
    }

private:
    double lastTap = -10;
};
