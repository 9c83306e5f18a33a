#pragma once

#include "engine/scene/Component.h"

// Writes the frames of the last second into its label.
class FrameCounter : public Component {
    COMPONENT(FrameCounter, Component)

    void OnFrame() override;

private:
    float seconds = 0;
    int frames = 0;
};
