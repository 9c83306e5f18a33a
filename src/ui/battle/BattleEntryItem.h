#pragma once

#include <set>

#include "data/VEKReward.h"
#include "data/enums/BattleType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class Item;

// A kind of battle in a list: its prize, its ticket, and a badge while it is hot time there.
class BattleEntryItem : public Component {
    COMPONENT(BattleEntryItem, Component, type, textEvent, textEnable, itemReward, buttonTicket)
    REQUIRED(textEvent, textEnable, itemReward, buttonTicket)

    BattleType type = BattleType::arcade;
    Ref<Label> textEvent;  // its parent is the badge
    Ref<Label> textEnable;
    Ref<Item> itemReward;
    Ref<Button> buttonTicket;

    // When the mode's tickets change, and when a stage is cleared.
    virtual void RefreshInfo() = 0;

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }

private:
    void OnChangeHotTimeBuff(bool active, const std::set<std::string>& buffs);
    void OnClickTicket(VEKReward::Type ticket);
};
