#pragma once

#include "battle/units/UnControllableState.h"

// The state of a fallen unit, which can do nothing either.
class DeadState : public UnControllableState {
    COMPONENT(DeadState, UnControllableState)
};
