#pragma once

#include "engine/ui/Label.h"

// The teams that are out on their own, and what they earn together.
class AdventurePanel : public Component {
    COMPONENT(AdventurePanel, Component, parentAdventureItems, textAdventureTotalReward, objectHint)
    REQUIRED(parentAdventureItems, textAdventureTotalReward, objectHint)

    Ref<SceneObject> parentAdventureItems;
    Ref<Label> textAdventureTotalReward;  // its parent is shown and hidden with it
    Ref<SceneObject> objectHint;          // in its place while nobody is out

    void RefreshInfo();

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }
};
