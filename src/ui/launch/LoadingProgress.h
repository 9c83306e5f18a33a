#pragma once

#include <algorithm>

#include "engine/loop/Clock.h"
#include "engine/scene/Scene.h"

// What a loading screen shows: it follows the work, at most half the way a second.
struct LoadingProgress {
    float totalPercentSmooth = 0;

    void Follow(float totalPercent) {
        float step = .5f * Clock::RealDelta();
        totalPercentSmooth =
            std::clamp(totalPercent, totalPercentSmooth - step, totalPercentSmooth + step);
    }
    bool IsComplete() const { return totalPercentSmooth >= 1 - 1e-6f; }

    // A scene that waits for its turn is loaded.
    static float ScenePercent(const SceneLoad* load) {
        return load ? std::clamp(load->Progress() / .9f, 0.f, 1.f) : 0;
    }
};
