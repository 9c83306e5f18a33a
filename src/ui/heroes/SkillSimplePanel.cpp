/*
 * Shows the chosen hero's skills, redrawing at once if visible and otherwise leaving a flag for
 * OnEnabled.
 */
#include "ui/heroes/SkillSimplePanel.h"

#include "player/AttributeContainer.h"
#include "ui/framework/ListEntries.h"
#include "ui/heroes/SkillSimpleItem.h"

REGISTER_COMPONENT(SkillSimplePanel)

void SkillSimplePanel::SetCurrentAttr(AttributeContainer* attr) {
    // Collected on first use, so this works even before the panel has been enabled.
    if (skillItems.empty() && skillItemParent)
        skillItems = ListEntries::Of<SkillSimpleItem>(*skillItemParent);
    currentAttr = attr;
    if (object->ActiveInHierarchy())
        RefreshInfo();
    else
        reserveRefresh = true;
}

void SkillSimplePanel::RefreshInfo() {
    if (!currentAttr)
        return;
    // The entry's index is the skill slot, so the hero needs a skill for each entry.
    for (size_t i = 0; i < skillItems.size(); ++i)
        skillItems[i]->SetSkillInfo(*currentAttr, int(i));
}

void SkillSimplePanel::OnEnabled() {
    if (std::exchange(reserveRefresh, false))
        RefreshInfo();
}
