#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"

// What the stage and the player's state have to say or to ask comes onto the screen.
class StageMessages : public Component {
    COMPONENT(StageMessages, Component)

    void OnCreated() override;
    void OnLateFrame() override;

private:
    using Message = std::function<void()>;

    // Nothing covers what was gathered while the player was away: what comes meanwhile is shown
    // when that is closed, the newest of each kind.
    void Tell(Message& waiting, Message message);

    Message toast, income;
};
