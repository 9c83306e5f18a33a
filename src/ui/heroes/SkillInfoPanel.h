#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class AttributeContainer;
class SkillDetail;

// Tells about one skill of a hero. Heroes keep the skills they come with, so the buttons for
// equipping have nothing to do and a layout may leave them out.
class SkillInfoPanel : public Component {
    COMPONENT(SkillInfoPanel, Component, textSkillName, textDesc, buttonEquip, buttonUnequip,
              skillDetail)
    REQUIRED(textSkillName, textDesc)

    Ref<Label> textSkillName, textDesc;
    Ref<Button> buttonEquip, buttonUnequip;
    Ref<SkillDetail> skillDetail;

    void SetSkillInfo(const AttributeContainer& hero, int slot);
};
