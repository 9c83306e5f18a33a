#pragma once

#include <vector>

#include "engine/scene/Component.h"

// A look for bodies of some size.
struct RadiusElement {
    FIELDS(RadiusElement, gameObject, minRadius)

    Ref<SceneObject> gameObject;
    float minRadius = 0;
};

// Shows the look that fits the body it hangs on: the first one that is at least as wide.
class EffectRadiusSelector : public Component {
    COMPONENT(EffectRadiusSelector, Component, radiusElements)

    std::vector<RadiusElement> radiusElements;

    void OnEnabled() override;
};
