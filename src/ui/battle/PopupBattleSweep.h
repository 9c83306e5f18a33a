#pragma once

#include "core/collections/OrderedMap.h"
#include "ui/battle/PopupBattleSweepItem.h"
#include "ui/framework/BaseFrame.h"

class ResourceTooltip;

// The kills that stand in for one run of a level, by monster.
OrderedMap<std::string, int> SweepKills(BattleType type, int level);

// Finishes runs of the highest cleared level of a dungeon without fighting them.
class PopupBattleSweep : public BaseFrame {
    COMPONENT(PopupBattleSweep, BaseFrame, textTicket, imageTicket, ticketTooltip, battleSweepItems,
              ticketParent, textOwned, objectEvent)
    REQUIRED(textTicket, imageTicket, ticketTooltip, battleSweepItems)

    Ref<Label> textTicket, textOwned;
    Ref<SceneObject> objectEvent;  // says that an event which runs leaves out the sweeps
    Ref<Image> imageTicket;
    Ref<ResourceTooltip> ticketTooltip;
    std::vector<Ref<PopupBattleSweepItem>> battleSweepItems;
    // The header's ticket counters, in the order of the modes. The one of the mode being swept is
    // drawn above the popup's dark backdrop.
    Ref<SceneObject> ticketParent;

    BattleType type = BattleType::arcade;
    Ref<PopupBattleSweepItem> currentItem;
    Event<BattleType> eventComplteSweep;
    Event<> eventNothingLeft;  // closed by itself, with the last ticket spent

    void SetType(BattleType newType);  // opens it
    void OnClickSweepItem(PopupBattleSweepItem& item);
    void SetButtonsInteractable(bool value) override;
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;

    void OnCreated() override;

private:
    bool CheckTickets() const;
    void Sweep();
    void CloseWhenSpent();
    void OnUpdatetUserInfoInt(const std::string& key, int value);
    void ReturnTicketUI();
    void RefreshEvent();

    Ref<SceneObject> movedTicketUI;
    bool isSpent = false;  // by a sweep whose result is still being read
};
