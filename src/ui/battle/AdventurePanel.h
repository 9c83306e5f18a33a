#pragma once

#include "engine/ui/Label.h"

// The teams that are out on their own, and what they earn together.
class AdventurePanel : public Component {
    COMPONENT(AdventurePanel, Component, parentAdventureItems, textAdventureTotalReward)
    REQUIRED(parentAdventureItems, textAdventureTotalReward)

    Ref<SceneObject> parentAdventureItems;
    Ref<Label> textAdventureTotalReward;  // its parent comes and goes with it

    void RefreshInfo();

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }
};
