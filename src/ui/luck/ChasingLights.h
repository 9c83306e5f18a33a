#pragma once

#include "engine/scene/Component.h"

// A ring of lit bulbs that jumps to and fro by one bulb, so that the lights seem to run.
class ChasingLights : public Component {
    COMPONENT(ChasingLights, Component, degrees, seconds)

    float degrees = 15, seconds = .4f;  // from bulb to bulb

    void OnFrame() override;
};
