/*
 * Fills two labels from SkillSimpleItem::Describe, adding the cooldown as a second line only when
 * there is one.
 */
#include "ui/heroes/SkillInfoPanel.h"

#include "ui/heroes/SkillDetail.h"
#include "ui/heroes/SkillSimpleItem.h"

REGISTER_COMPONENT(SkillInfoPanel)

void SkillInfoPanel::SetSkillInfo(const AttributeContainer& hero, int slot) {
    SkillSimpleItem::Words words = SkillSimpleItem::Describe(hero, slot);
    textSkillName->text = words.name;
    textDesc->text = words.coolTime.empty() ? words.desc : words.desc + "\n" + words.coolTime;
}
