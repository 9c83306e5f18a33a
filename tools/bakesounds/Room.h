#pragma once

#include "Sound.h"

// The place a sound is heard in.
struct Room {
    float seconds = 1.6f;  // until an echo is gone
    float dark = .4f;      // how quickly high tones go, 0 to 1
    float size = 1;        // of the hall, 1 is a cosy one
};

// Only what the walls send back.
Sound Reverb(const Sound& sound, const Room& room, double tail);

// Repeats from side to side, each softer and duller.
Sound Echo(const Sound& sound, double every, float keep, double tail);
