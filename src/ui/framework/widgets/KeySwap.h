#pragma once

#include <algorithm>

#include "engine/loop/Clock.h"

// One key has taken the place of another that is tapped on and on. It answers after a pause: until
// then the taps are meant for the other one. Who goes on tapping for longer has seen the new one.
class KeySwap {
public:
    void Happened() { swapped = lastTap = Clock::RealTime(); }

    // Asked by each tap on the new key.
    bool IsTappedOn() {
        constexpr double pause = .5, longest = 2;
        double now = Clock::RealTime();
        bool tappedOn = now > lastTap && now < std::min(lastTap + pause, swapped + longest);
        if (tappedOn)
            lastTap = now;
        return tappedOn;
    }

private:
    double swapped = -10, lastTap = -10;
};
