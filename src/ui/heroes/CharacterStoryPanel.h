#pragma once

#include "engine/ui/Label.h"

class AttributeContainer;

// Who the chosen hero is: age, trade, story and what it likes to say.
class CharacterStoryPanel : public Component {
    COMPONENT(CharacterStoryPanel, Component, textDesc)
    REQUIRED(textDesc)

    Ref<Label> textDesc;
    Ref<AttributeContainer> currentAttr;
    bool reserveRefresh = true;

    void SetCurrentAttr(AttributeContainer* attr);
    void RefreshInfo();

    void OnEnabled() override;
};
