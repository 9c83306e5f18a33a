/*
 * Turns one skill slot of a hero into display text and fills an entry with it. Describe is static
 * and touches no labels, so other panels can use the same words; SetSkillInfo adds the icon and
 * stars.
 */
#include "ui/heroes/SkillSimpleItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "battle/units/SkillUser.h"
#include "data/tables/SkillCsvData.h"
#include "player/AttributeContainer.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(SkillSimpleItem)

namespace {
const Skill& SkillOf(const AttributeContainer& hero, int slot) {
    return *hero.skillUser->skillContainer.skills.at(size_t(slot));
}
}  // namespace

// The slot indexes both the hero's live skills and the table rows under its UniqueId, so the two
// must have the same order. A slot or hero absent from either throws.
SkillSimpleItem::Words SkillSimpleItem::Describe(const AttributeContainer& hero, int slot) {
    const Skill& skill = SkillOf(hero, slot);
    const SkillCsvData& row = *SkillCsvData::listDict.at(hero.UniqueId()).at(size_t(slot));
    Words words{LC(skill.skillName), row.GetDesc(&hero, &skill, true), ""};
    if (skill.type == SkillType::Basic)
        words.name = Format(LC("{0}(일반 공격)"), words.name);
    if (skill.coolTime > 0)
        words.coolTime =
            Format(LC("쿨타임 : <color=#00aeff>{0}</color>초"), NumberText(skill.coolTime, "F1"));
    return words;
}

void SkillSimpleItem::SetSkillInfo(const AttributeContainer& character, int _s) {
    const Skill& skill = SkillOf(character, _s);
    Words words = Describe(character, _s);
    textSkillName->text = words.name;
    textDesc->text = words.desc;
    textCoolTime->text = words.coolTime;
    if (icon)
        icon->SetSprite(skill.skillIcon);
    // With five images, randomLevel 3 and randomBaseLevel 1, the first shows ui_icon_star_3, the
    // next two ui_icon_star_1, and the last two are hidden.
    for (int i = 0; i < int(imageStars.size()); ++i) {
        Image& star = *imageStars[size_t(i)];
        star.object->SetActive(i < skill.randomLevel);
        star.sprite = CharacterIconSystem::GetUIIcon(i < skill.randomBaseLevel ? "ui_icon_star_3"
                                                                               : "ui_icon_star_1");
    }
}
