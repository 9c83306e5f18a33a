#pragma once

#include "engine/scene/Component.h"

ENUM(AnimationEventName, DeathToFloor)

// Hands on what a clip says while it plays.
class HandleAnimationEvent : public Component {
    COMPONENT(HandleAnimationEvent, Component)

    Event<AnimationEventName> OnAnimationEvent;

    // --- no caller in the game yet
    void AnimationEvent_DeathToFloor() { OnAnimationEvent(AnimationEventName::DeathToFloor); }
};
