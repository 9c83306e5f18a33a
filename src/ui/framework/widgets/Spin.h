#pragma once

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

// Turns its object for ever, on the real clock.
class Spin : public Component {
    COMPONENT(Spin, Component, degreesPerSecond)

    float degreesPerSecond = -180;

    void OnFrame() override {
        object->SetLocalRotation(object->LocalRotation() *
                                 Quat::FromEuler({0, 0, degreesPerSecond * Clock::RealDelta()}));
    }
};
