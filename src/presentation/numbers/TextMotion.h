#pragma once

#include "engine/scene/Component.h"

class TextMeshValue;

// How a floating text moves about its place: it jumps up in size, rises in a small bow to one side
// and fades. So those that come one after another don't cover each other.
class TextMotion : public Component {
    COMPONENT(TextMotion, Component, rise, aside, pop, fadeFrom)

    float rise = 40;         // canvas units
    float aside = 26;        // at most, to either side
    float pop = 1.5f;        // size when it appears
    float fadeFrom = 0.65f;  // share of its life

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override { Move(); }

private:
    void Move();

    Ref<TextMeshValue> value;
    Ref<SceneObject> moved;
    float side = 0;
};
