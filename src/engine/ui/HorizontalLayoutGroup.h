/*
 * Turns the linear layout group sideways by overriding nothing but its main axis.
 */
#pragma once

#include "engine/ui/LinearLayoutGroup.h"

// Children side by side.
class HorizontalLayoutGroup : public LinearLayoutGroup {
    COMPONENT(HorizontalLayoutGroup, LinearLayoutGroup)

protected:
    int MainAxis() const override;
};
