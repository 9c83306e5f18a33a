#pragma once

#include "engine/scene/Component.h"

class TextMeshValue;

// How a floating text moves about its place: it jumps up in size, leaps in a bow to one side and
// fades. The next one takes the other side, so they don't cover each other or the fighters.
class TextMotion : public Component {
    COMPONENT(TextMotion, Component, rise, aside, pop, fadeFrom)

    float rise = 40;         // canvas units
    float aside = 30;        // to either side
    float pop = 1.5f;        // size when it appears
    float fadeFrom = 0.65f;  // share of its life
    float size = 1;          // of what it says, against the others
    float room = 0;          // half the width of the body that it must clear, canvas units

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override { Move(); }

private:
    void Move();

    Ref<TextMeshValue> value;
    Ref<SceneObject> moved;
    float side = 0, lift = 1;
};
