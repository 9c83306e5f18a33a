#pragma once

#include "engine/scene/Component.h"

// On the text field that a window is there for: typing reaches it without a click, and also after
// one beside it.
class TakesTyping : public Component {
    COMPONENT(TakesTyping, Component)

    void OnFrame() override;
};
