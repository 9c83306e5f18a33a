#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class AttributeContainer;

// One skill of a hero in words: what it does now, how often, and the stars it has in this stage.
class SkillSimpleItem : public Component {
    COMPONENT(SkillSimpleItem, Component, textSkillName, textDesc, textCoolTime, imageStars, icon)
    REQUIRED(textSkillName, textDesc, textCoolTime)

    Ref<Label> textSkillName, textDesc, textCoolTime;
    std::vector<Ref<Image>> imageStars;
    Ref<Image> icon;  // optional

    struct Words {
        std::string name, desc, coolTime;  // no cooldown, no text
    };
    static Words Describe(const AttributeContainer& hero, int slot);

    void SetSkillInfo(const AttributeContainer& character, int _s);
};
