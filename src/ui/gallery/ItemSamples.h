#pragma once

#include "engine/scene/Component.h"

// Fills whichever screen of making it stands on with a sample recipe and the player's equipment.
class ItemSamples : public Component {
    COMPONENT(ItemSamples, Component)

    void OnFirstRun() override;
};

// Sample sets of equipment and of monsters, and a store for their levels that lasts as long as the
// run. It stands above the list of sets, so that it wakes first.
class SetSamples : public Component {
    COMPONENT(SetSamples, Component)

    void OnCreated() override;
};
