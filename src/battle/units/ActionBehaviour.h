#pragma once

#include "engine/scene/Component.h"

// What the parts of a fighting unit have in common: they can be found and switched as a set.
class ActionBehaviour : public Component {
    COMPONENT(ActionBehaviour, Component)
};
