#pragma once

#include "ui/battle/BattleEntryItem.h"

class GridLayoutGroup;
class ToggleFrameButton;

// A kind of battle in an overview: whether it can be entered now, and its rules. It sits on the
// ToggleFrameButton that opens the mode's frame.
class BattleInfoItem : public BattleEntryItem {
    COMPONENT(BattleInfoItem, BattleEntryItem, buttonDetail)
    REQUIRED(buttonDetail)

    Ref<Button> buttonDetail;

    void RefreshInfo() override;
    void OnClickDetail();

    void OnCreated() override;

private:
    void OnClickToggle(ToggleFrameButton& button);

    Ref<ToggleFrameButton> toggleFrameButton;
    Ref<GridLayoutGroup> parentGridLayoutGroup;
};
