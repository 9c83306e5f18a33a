/*
 * Switches a slot between locked and numbered; locked ones can't be clicked.
 */
#include "ui/heroes/CharacterAbilityButton.h"

REGISTER_COMPONENT(CharacterAbilityButton)

void CharacterAbilityButton::SetLock(bool value) {
    objectLock->SetActive(value);
    textNum->object->SetActive(!value);
    button->interactable = !value;
}
