#include "ui/heroes/CharacterUpgradeButton.h"

#include "ui/battle/SkillButton.h"

REGISTER_COMPONENT(CharacterUpgradeButton)

void CharacterUpgradeButton::OnCreated() {
    button->eventClick.Add(this, [this] { eventOnSelect(*this); });
}

void CharacterUpgradeButton::SetNull() {
    textLevel->object->SetActive(false);
    icon->sprite = nullptr;
    icon->enabled = false;  // without a sprite it would show its plain colour
    locked->SetActive(true);
}
