#pragma once

#include "engine/scene/Component.h"

// Fades a whole subtree of the interface, or switches its buttons or its pointers off.
class CanvasGroup : public Component {
    COMPONENT(CanvasGroup, Component, alpha, interactable, blocksRaycasts, ignoreParentGroups)

    float alpha = 1;  // multiplied with that of the groups above
    bool interactable = true;
    bool blocksRaycasts = true;  // off: pointers go through
    bool ignoreParentGroups = false;
};
