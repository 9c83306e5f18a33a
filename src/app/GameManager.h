#pragma once

#include "engine/scene/Component.h"

// Two time scales that the game scene carries along; the clock's own factors are what counts.
class GameManager : public Component {
    COMPONENT(GameManager, Component, systemTimeScale, gameTimeScale)

    static inline Ref<GameManager> Instance;

    float systemTimeScale = 1, gameTimeScale = 1;

    void OnCreated() override { Instance = this; }

    // --- no caller in the game yet
    void RefreshGameTimeScale() {}
};
