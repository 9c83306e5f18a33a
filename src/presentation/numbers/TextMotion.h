#pragma once

#include "engine/scene/Component.h"

class CanvasGroup;
class TextMeshValue;

// How a floating text moves about its place: it jumps up in size, rises slowly and fades. All rise
// at one speed, so that none runs into another.
class TextMotion : public Component {
    COMPONENT(TextMotion, Component, speed, pop, fadeFrom)

    float speed = 26;           // canvas units a second
    float pop = 1.3f;           // size when it appears
    float fadeFrom = 0.75f;     // share of its life
    float size = 1, alpha = 1;  // by what it says, against the others
    float clear = 1;            // less while it lies over a face or under a cover
    Vec2 start;                 // where it appears, in canvas units from its anchor
    Vec2 room;                  // what it covers, in canvas units; none until it has its place
    Ref<TextMeshValue> beside;

    // From now on it stands at the right end of another text, and goes with it.
    void KeepBeside(TextMeshValue& other);
    // Brings it to the place and size of its age.
    void Move();
    Vec2 Way() const;     // from its anchor to where it is now, in canvas units
    float Scale() const;  // once it has appeared

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override { Move(); }

private:
    void Accompany();

    Ref<TextMeshValue> value;
    Ref<SceneObject> moved;
    Ref<CanvasGroup> group;
    int besideUse = 0;
};
