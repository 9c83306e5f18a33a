#include "ui/social/profile/PopupOtherUserInfo.h"

#include "data/tables/SkillCsvData.h"
#include "ui/framework/Tooltips.h"

REGISTER_COMPONENT(PopupOtherUserInfo)

void PopupOtherUserInfo::OnCreated() {
    eventOnConfirm.Add(this, &PopupOtherUserInfo::OnConfirm);
    for (SkillButton* slot : equipedSkills)
        slot->button->eventClick.Add(this, [slot] {
            const SkillCsvData* skill = slot->csvData;
            if (!skill || skill->GetTooltipString(0).empty())
                return;
            if (SpeechBubbleUI* bubble = Tooltips::ShowTooltipBubble(skill->GetTooltipString(0),
                                                                     slot->object->Position(), 2))
                bubble->SetSyncPosUITarget(slot->object, {});
        });
}
