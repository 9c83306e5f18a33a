#pragma once

#include "engine/scene/SceneObject.h"

// What the stage has to say or to ask reaches the player.
class StageMessages : public Component {
    COMPONENT(StageMessages, Component)

    void OnCreated() override;
};
