#pragma once

#include "engine/loop/Tween.h"

struct ShakeStrength {
    float strength = 1;     // how far at first
    int vibrato = 10;       // swings a second
    float randomness = 90;  // degrees by which a swing leaves the way back
    bool fadeOut = true;
};

// Throws an object about its local place and brings it back to it.
Tween ShakePosition(SceneObject* target, float seconds, ClockKind clock,
                    const ShakeStrength& shake);
