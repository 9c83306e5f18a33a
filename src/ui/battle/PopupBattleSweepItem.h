#pragma once

#include "data/enums/BattleType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// One offer of the sweep popup: so many runs for as many tickets.
class PopupBattleSweepItem : public Component {
    COMPONENT(PopupBattleSweepItem, Component, buttonSweep, textTitle, textPrice, imageTicket)
    REQUIRED(buttonSweep, textTitle, textPrice, imageTicket)

    Ref<Button> buttonSweep;
    Ref<Label> textTitle, textPrice;
    Ref<Image> imageTicket;
    int count = 0;
    Event<PopupBattleSweepItem&> eventClick;

    void SetTypeAndCount(BattleType type, int runs);

    void OnCreated() override;
};
