#pragma once

#include "engine/scene/SceneObject.h"

class AttributeContainer;
class SkillSimpleItem;

// The skills of the chosen hero, an entry for each of its slots. Hidden, it waits with drawing.
class SkillSimplePanel : public Component {
    COMPONENT(SkillSimplePanel, Component, skillItemParent)
    REQUIRED(skillItemParent)

    Ref<SceneObject> skillItemParent;
    std::vector<Ref<SkillSimpleItem>> skillItems;
    Ref<AttributeContainer> currentAttr;
    bool reserveRefresh = false;

    void SetCurrentAttr(AttributeContainer* attr);
    void RefreshInfo();

    void OnEnabled() override;
};
