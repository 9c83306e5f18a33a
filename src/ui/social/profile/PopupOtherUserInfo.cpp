#include "ui/social/profile/PopupOtherUserInfo.h"

#include "battle/skills/Skill.h"
#include "data/tables/SkillCsvData.h"
#include "ui/framework/Tooltips.h"

REGISTER_COMPONENT(PopupOtherUserInfo)

void PopupOtherUserInfo::OnCreated() {
    eventOnConfirm.Add(this, &PopupOtherUserInfo::OnConfirm);
    for (SkillButton* slot : equipedSkills)
        slot->button->eventClick.Add(this, [slot] {
            const Skill* skill = slot->GetSkill();
            if (skill && !skill->csvData->GetTooltipString(0).empty())
                Tooltips::ShowFor(*slot->object, skill->csvData->GetTooltipString(0));
        });
}
