#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// The card of a monster in a set. A tap leads to its research.
class MonsterItem : public Component {
    COMPONENT(MonsterItem, Component, imageIcon, textLevel, objectLock)
    REQUIRED(imageIcon, textLevel, objectLock)

    Ref<Image> imageIcon;
    Ref<Label> textLevel;
    Ref<SceneObject> objectLock;  // with a CanvasGroup

    void SetMonster(const std::string& uniqueId, int level, bool locked);  // no id hides the card

    void OnCreated() override;

private:
    void OnClick();

    std::string _uniqueId;
};
