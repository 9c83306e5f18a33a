#pragma once

#include "engine/ui/Image.h"

class AttributeContainer;
class SkillButton;
struct SkillContainer;

// The place for exchanging a hero's skills. Heroes keep the skills they come with, so it only
// follows the chosen hero.
class SkillDetail : public Component {
    COMPONENT(SkillDetail, Component, mySkillButtons, equippedSkillButtons, uniqueSkillButton,
              skillCostParent)

    std::vector<Ref<SkillButton>> mySkillButtons, equippedSkillButtons;
    Ref<SkillButton> uniqueSkillButton, currentSkillButton;
    Ref<SceneObject> skillCostParent;
    std::vector<Ref<Image>> skillCosts;
    Ref<AttributeContainer> currentAttr;
    const SkillContainer* currentContainer = nullptr;  // lives as long as its hero
    Event<SkillButton&> eventSelectSkill;

    void SetContainer(const SkillContainer* container) { currentContainer = container; }
    void OnChangeAttr(AttributeContainer& attr);

    void OnCreated() override;
};
