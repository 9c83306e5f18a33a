#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/heroes/CharacterSimple.h"

// The widgets of a row that tells what one hero did in a battle.
class CharacterBattleResult : public Component {
    COMPONENT(CharacterBattleResult, Component, progressBarDamage, textDamage, characterSimple)

    Ref<Image> progressBarDamage;
    Ref<Label> textDamage;
    Ref<CharacterSimple> characterSimple;
};
