#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class BaseFrame;
class StageCsvData;

// A line in a popup that says where an item comes from. That of a recipe leads to the making
// screen; that of a stage leads nowhere.
class ItemMoveInfo : public Component {
    COMPONENT(ItemMoveInfo, Component, textTitle, textCount, buttonMove, makingMenu, makingTab)
    REQUIRED(textTitle, textCount, buttonMove)

    Ref<Label> textTitle, textCount;
    Ref<Button> buttonMove;
    Ref<BaseFrame> makingMenu;
    Ref<Button> makingTab;  // of that screen, for crafted items
    const StageCsvData* stageCsvData = nullptr;
    std::string craftId;

    void SetMaking(const std::string& id, int count);
    void OnClickMove();

    void OnCreated() override;

    // --- no caller in the game yet
    void SetStageCsvData(const StageCsvData& data, int count);
};
