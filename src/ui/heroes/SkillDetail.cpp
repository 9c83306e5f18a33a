/*
 * Follows the chosen hero through the static CharacterButton event, keeping the hero and a pointer
 * to its skill container together. The cost images are gathered once, if their parent exists.
 */
#include "ui/heroes/SkillDetail.h"

#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"
#include "ui/battle/SkillButton.h"
#include "ui/framework/ListEntries.h"
#include "ui/heroes/CharacterButton.h"

REGISTER_COMPONENT(SkillDetail)

void SkillDetail::OnCreated() {
    if (skillCostParent)
        skillCosts = ListEntries::Of<Image>(*skillCostParent);
    CharacterButton::eventChangeAttr.Add(this, &SkillDetail::OnChangeAttr);
}

void SkillDetail::OnChangeAttr(AttributeContainer& attr) {
    currentAttr = &attr;
    SetContainer(&attr.skillUser->skillContainer);
}
