#pragma once

#include "engine/ui/Label.h"

// Knows the labels below it, for whoever wants to write the player's stats into them.
class UserStatFrame : public Component {
    COMPONENT(UserStatFrame, Component)

    std::vector<Ref<Label>> stats;

    void OnCreated() override;
};
