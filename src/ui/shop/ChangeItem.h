#pragma once

#include "data/VEKReward.h"
#include "engine/ui/Button.h"

// A button that turns nano particles into an item.
class ChangeItem : public Component {
    COMPONENT(ChangeItem, Component, button, targetType, targetId, price)
    REQUIRED(button)

    Ref<Button> button;
    VEKReward::Type targetType = VEKReward::Type::equipment;
    std::string targetId;
    int price = 1;  // particles for one

    void OnClickButton();
    void _Change(int count);
    void SetButtonInteractables(bool interactable);

    void OnCreated() override { button->eventClick.Add(this, &ChangeItem::OnClickButton); }
};
