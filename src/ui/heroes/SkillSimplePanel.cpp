#include "ui/heroes/SkillSimplePanel.h"

#include "player/AttributeContainer.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/SkillSimpleItem.h"

REGISTER_COMPONENT(SkillSimplePanel)

void SkillSimplePanel::SetCurrentAttr(AttributeContainer* attr) {
    if (skillItems.empty() && skillItemParent)
        skillItems = HeroWidgets::EntriesOf<SkillSimpleItem>(*skillItemParent);
    currentAttr = attr;
    if (object->ActiveInHierarchy())
        RefreshInfo();
    else
        reserveRefresh = true;
}

void SkillSimplePanel::RefreshInfo() {
    if (!currentAttr)
        return;
    for (size_t i = 0; i < skillItems.size(); ++i)
        skillItems[i]->SetSkillInfo(*currentAttr, int(i));
}

void SkillSimplePanel::OnEnabled() {
    if (std::exchange(reserveRefresh, false))
        RefreshInfo();
}
