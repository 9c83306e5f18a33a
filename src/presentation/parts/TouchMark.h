#pragma once

#include "engine/scene/Component.h"

class CanvasGroup;

// The ring that spreads where the player touches the screen.
class TouchMark : public Component {
    COMPONENT(TouchMark, Component, ring)
    REQUIRED(ring)

    Ref<CanvasGroup> ring;

    void OnEnabled() override;
    void OnFrame() override;

private:
    void Show();

    float time = 0;
};
