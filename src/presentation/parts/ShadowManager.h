#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// Whether figures throw their true shadow; remembered on this device.
class ShadowManager : public Component {
    COMPONENT(ShadowManager, Component)

    static inline Ref<ShadowManager> instance;
    bool isRealShadows = true;
    Event<int> EventChangeShadows;  // 1 or 0

    void OnCreated() override;

    // --- no caller in the game yet
    void ToggleShadow();
    void RefreshLight() {}
};
