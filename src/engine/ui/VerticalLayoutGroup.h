/*
 * Adds nothing but the choice of axis to the linear layout it inherits.
 */
#pragma once

#include "engine/ui/LinearLayoutGroup.h"

// Children below each other.
class VerticalLayoutGroup : public LinearLayoutGroup {
    COMPONENT(VerticalLayoutGroup, LinearLayoutGroup)

protected:
    int MainAxis() const override;
};
