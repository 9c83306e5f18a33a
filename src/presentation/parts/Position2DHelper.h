#pragma once

#include "engine/scene/Component.h"

class Mover;

// Turns and mirrors a flat picture by the way its unit walks.
class Position2DHelper : public Component {
    COMPONENT(Position2DHelper, Component, useRotate, useFlip)

    bool useRotate = true;
    bool useFlip = false;
    Ref<Mover> mover;  // of the parent, else of the grandparent
    float baseLocalScaleX = 1;

    void OnCreated() override;
    void OnEnabled() override { Turn(); }
    void OnLateFrame() override { Turn(); }

private:
    void Turn();
};
