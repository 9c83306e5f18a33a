#pragma once

#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

// Lies beside the battle and belongs to the hero whose portrait was tapped.
class SimpleUpgradePanel : public Component {
    COMPONENT(SimpleUpgradePanel, Component)

    Ref<AttributeContainer> attributeContainer;  // none while it is closed

    virtual void SetAttributeContainer(AttributeContainer* hero) {
        attributeContainer = hero;
        object->SetActive(hero != nullptr);
    }
};
