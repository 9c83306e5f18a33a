#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class AttributeContainer;

// The portrait of a fighter beside a battle of teams.
class BattleCharacterItem : public Component {
    COMPONENT(BattleCharacterItem, Component, imageCharacter, textLevel)

    Ref<Image> imageCharacter;
    Ref<Label> textLevel;
    Ref<AttributeContainer> attr;

    void SetCharacter(const std::string& uniqueId, int level, AttributeContainer* fighter);
};
