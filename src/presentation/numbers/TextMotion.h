#pragma once

#include "engine/scene/Component.h"

class TextMeshValue;

// How a floating text moves about its place: it jumps up in size, leaps in a bow away from the
// foe and fades. Every other one leaps high instead of far, so they don't cover each other.
class TextMotion : public Component {
    COMPONENT(TextMotion, Component, rise, aside, pop, fadeFrom)

    float rise = 40;         // canvas units
    float aside = 30;        // canvas units
    float pop = 1.5f;        // size when it appears
    float fadeFrom = 0.88f;  // share of its life
    float size = 1;          // of what it says, against the others
    float away = 1;          // -1: to the left
    float room = 0;          // half the width of the body that it must clear, canvas units
    Ref<TextMeshValue> beside;

    // From now on it stands at the right end of another text, and goes with it.
    void KeepBeside(TextMeshValue& other);
    // Brings it to the place and size of its age.
    void Move();

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override { Move(); }

private:
    void Accompany();

    Ref<TextMeshValue> value;
    Ref<SceneObject> moved;
    int besideUse = 0;
    float side = 0, lift = 1;
};
