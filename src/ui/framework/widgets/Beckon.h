#pragma once

#include "engine/scene/SceneObject.h"

// Asks to be pressed: while somebody calls, the object swells and shrinks, and its light is on.
class Beckon : public Component {
    COMPONENT(Beckon, Component, by, light)

    float by = 0.14f;        // how much larger it gets
    Ref<SceneObject> light;  // if it has one

    void Call(float seconds);  // from now on, in real time
    bool IsCalling() const;

    void OnFrame() override;
    void OnDisabled() override;

private:
    void Show(float size, bool isLit);

    double began = 0, until = 0;
};
