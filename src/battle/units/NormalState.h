#pragma once

#include "engine/scene/Component.h"

class ActionState;
class Mover;

// The state of a unit that looks for a target and walks up to it. Whoever watches for targets tells
// it what was seen.
class NormalState : public Component {
    COMPONENT(NormalState, Component)

    Ref<Mover> mover;
    Ref<ActionState> actionState;

    void OnCreated() override;

    // --- no caller in the game yet
    void OnFindTarget();
    void OnTargetInActionRange();  // hands over to the action state
};
