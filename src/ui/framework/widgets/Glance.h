#pragma once

#include "engine/loop/Clock.h"

// Nobody has read yet what has only just come or moved: so soon, a press was meant for what lay
// there before.
class Glance {
public:
    void Begin() { since = Clock::RealTime(); }
    bool IsOver() const { return Clock::RealTime() > since + .3; }

private:
    double since = -10;
};
