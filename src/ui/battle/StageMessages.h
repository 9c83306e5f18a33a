#pragma once

#include "engine/scene/SceneObject.h"

// What the stage and the player's state have to say or to ask comes onto the screen.
class StageMessages : public Component {
    COMPONENT(StageMessages, Component)

    void OnCreated() override;
};
