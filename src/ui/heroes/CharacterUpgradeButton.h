#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class SkillButton;

// The button of an upgrade that a hero earns with a level. No table has such upgrades, so it is
// never filled or chosen; it tells of clicks and can show itself locked.
class CharacterUpgradeButton : public Component {
    COMPONENT(CharacterUpgradeButton, Component, textLevel, iconNotice, imageSelected, icon, locked,
              button, skillButton)
    REQUIRED(textLevel, icon, locked, button)

    Ref<Label> textLevel;
    Ref<SceneObject> iconNotice, imageSelected, locked;
    Ref<Image> icon;
    Ref<Button> button;
    Ref<SkillButton> skillButton;
    Event<CharacterUpgradeButton&> eventOnSelect;
    static inline Event<CharacterUpgradeButton&> eventStaticRefreshUpgrade;

    void SetNull();

    void OnCreated() override;

    // --- no caller in the game yet
    void EventRefresh() { eventStaticRefreshUpgrade(*this); }
    bool IsSelected() const { return false; }
};
