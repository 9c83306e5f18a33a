#pragma once

#include "engine/scene/SceneObject.h"

// Asks to be pressed: while somebody calls, the object swells and shrinks.
class Beckon : public Component {
    COMPONENT(Beckon, Component, by)

    float by = 0.14f;  // how much larger it gets

    void Call(float seconds);  // from now on, in real time
    bool IsCalling() const;

    void OnFrame() override;
    void OnDisabled() override;

private:
    double began = 0, until = 0;
};
