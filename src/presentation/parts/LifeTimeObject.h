#pragma once

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

// Destroys its object after a while; never with a time of 0.
class LifeTimeObject : public Component {
    COMPONENT(LifeTimeObject, Component, lifeTime)

    float lifeTime = 0, remainLifeTime = 0;

    void OnEnabled() override { remainLifeTime = lifeTime; }
    void OnFrame() override {
        if (remainLifeTime <= 0)
            return;
        remainLifeTime -= Clock::GameDelta();
        if (remainLifeTime > 0)
            return;
        remainLifeTime = 0;
        object->Destroy();
    }
};

// Drifts at a steady speed.
class Movement : public Component {
    COMPONENT(Movement, Component, movementVector)

    Vec3 movementVector;  // units a second

    void OnFrame() override {
        object->SetPosition(object->Position() + movementVector * Clock::GameDelta());
    }
};
