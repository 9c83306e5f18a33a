#pragma once

#include "engine/ui/Label.h"

// A clock on a label: the device's time at first, the server's once the player is logged in.
class TextDateTime : public Component {
    COMPONENT(TextDateTime, Component, remainUpdateTime)

    Ref<Label> textDateTime;
    float remainUpdateTime = 1;  // real seconds

    void OnCreated() override;
    void OnFrame() override;
};
