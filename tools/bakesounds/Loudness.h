#pragma once

#include "Sound.h"

// How loud people hear a sound, in LUFS: low rumble counts less, bright tones more.

// Of a whole piece; its silent and much softer moments don't count.
double Loudness(const Sound& sound);
// Of its loudest fifth of a second.
double LoudestMoment(const Sound& sound);
// The highest sample, 1 is full scale.
float Peak(const Sound& sound);
// The longest time in seconds that stays below this level (RMS of 50 ms, in dB).
double LongestSilence(const Sound& sound, double below);

// Lifts the high tones a little, which a soft orchestra lacks.
void Brighten(Sound& loop, float share);

// Brings peaks below the ceiling, smoothly and before they come. A loop is treated as a circle.
void Limit(Sound& sound, float ceiling, bool loop);
