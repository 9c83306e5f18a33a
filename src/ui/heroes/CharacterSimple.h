#pragma once

#include <string>

#include "ui/heroes/CharacterIconUI.h"

class Button;
struct PointerEvent;

// A hero's portrait that can be touched: a tap counts for the button around it, a long press tells
// about the hero.
class CharacterSimple : public Component {
    COMPONENT(CharacterSimple, Component, iconUI, useTooltip)
    REQUIRED(iconUI)

    Ref<CharacterIconUI> iconUI;
    std::string uniqueId;  // of the hero shown; empty: none
    Ref<Button> parentButton;
    bool useTooltip = true;

    void SetData(const std::string& heroId, int level, int grade, int upgrade, int basePastMemory,
                 int randomBuffPastMemory, float expRate);
    void SetNull();

    void OnPointerClick(PointerEvent& event);
    void OnPointerLongDown(PointerEvent& event);

    void OnCreated() override;

    // --- no caller in the game yet
    void SetColorGray() { iconUI->SetColorActive(false, false); }
    void SetColorNormal() { iconUI->SetColorActive(true, false); }
};
