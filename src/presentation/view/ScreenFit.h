#pragma once

// How much of the battlefield a screen shows: figures keep their size down to 4:3 and grow a little
// on very wide screens.
class ScreenFit {
public:
    static constexpr float baseRatio = 16.0f / 9;

    // The share of the screen that the safe area leaves to the game's interface.
    static inline float overallScaleRatio = 1;

    static float CameraSize(float curRatio, float baseRatio);
    static void ChangeCameraSize(float curRatio, float baseRatio);
};
