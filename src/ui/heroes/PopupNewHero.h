#pragma once

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

class AttributeContainer;

// Greets a hero who has joined the player, in the middle of a battle or outside of one.
class PopupNewHero : public BaseFrame {
    COMPONENT(PopupNewHero, BaseFrame, imgCharacter, textDescBatttle, textDescUnlock, textCharName)
    REQUIRED(imgCharacter, textDescBatttle, textDescUnlock, textCharName)

    Ref<Image> imgCharacter;
    Ref<Label> textDescBatttle, textDescUnlock, textCharName;

    void Show(const AttributeContainer& attr, bool isInBattle);
};
