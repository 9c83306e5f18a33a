#pragma once

#include "engine/anim/Animator.h"

// Holds a body at a fixed turn while its animator is in one state.
class AnimationRotation : public Component {
    COMPONENT(AnimationRotation, Component, state, rot)

    std::string state;
    Vec3 rot;  // Euler angles

    void OnCreated() override { animator = GetComponent<Animator>(); }
    void OnFrame() override {
        bool inside = animator && animator->State() == state;
        if (inside)
            object->SetLocalRotation(Quat::FromEuler(rot));
        else if (holding)
            object->SetLocalRotation({});
        holding = inside;
    }

private:
    Ref<Animator> animator;
    bool holding = false;
};
