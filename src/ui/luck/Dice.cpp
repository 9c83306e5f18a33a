/*
 * Draws a face, shows it, and reports it to the listeners within the same call.
 */
#include "ui/luck/Dice.h"

#include "engine/base/Random.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(Dice)

void Dice::RollFast() {
    int face = Random::rules.Range(1, 7);
    img->SetSprite("UI/UI_Icon/dice_" + std::to_string(face));
    HeroWidgets::Pop(img->object);
    eventDiceRollEnd(face);
}
