#pragma once

#include "engine/math/Vec.h"

// How much of the battlefield a screen shows: figures keep their size down to 4:3 and grow a little
// on very wide screens.
class ScreenFit {
public:
    static constexpr float baseRatio = 16.0f / 9;

    // The share of the screen that the safe area leaves to the game's interface.
    static inline float overallScaleRatio = 1;

    // A phone draws no more than 720 lines or 1280 columns. A window is drawn as large as it is.
    static Vec2 Resolution(float screenWidth, float curRatio, float baseRatio);
    static void ChangeResolution(float screenWidth, float curRatio, float baseRatio,
                                 bool changeCameraSize);
    static float CameraSize(float curRatio, float baseRatio);
    static void ChangeCameraSize(float curRatio, float baseRatio);
};
