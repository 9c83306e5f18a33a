#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// One raid of a list to choose from. Whoever owns the list fills it and hears its clicks.
class RaidItem : public Component {
    COMPONENT(RaidItem, Component, textDamageLevel, textState, objectBonus, imageSelected, button,
              raidNum)
    REQUIRED(button)

    Ref<Label> textDamageLevel, textState;
    Ref<SceneObject> objectBonus, imageSelected;
    Ref<Button> button;
    int raidNum = 0;
    Event<RaidItem&> eventClick;

    void OnCreated() override;
};
