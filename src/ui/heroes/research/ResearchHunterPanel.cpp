#include "ui/heroes/research/ResearchHunterPanel.h"

#include <algorithm>

#include "core/async/DelayCall.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(ResearchHunterPanel)

void ResearchHunterPanel::OnCreated() {
    for (const CharacterUpgradeCsvData* row : CharacterUpgradeCsvData::typeListDict.at(type)) {
        auto& entry = ListEntries::At<ResearchHunterItem>(*researchDungeonParent,
                                                          int(researchHunterItems.size()));
        entry.SetResearchHunter(*row);
        entry.eventUpgrade.Add(this, [this](ResearchHunterItem&) { _RefreshNotice(); });
        researchHunterItems.emplace_back(&entry);
    }
    User& user = *User::instance;
    user.eventChangeCharacter.Add(this, [this](CharacterInfo&) { OnChangeHeroes(); });
    for (auto* event : {&user.eventChangeCharacterGrade, &user.eventChangeCharacterLevel})
        event->Add(this, [this](AttributeContainer&) { OnChangeHeroes(); });
    _RefreshNotice();
}

// Whoever comes for the dot finds what it stands for, behind all that is long complete.
void ResearchHunterPanel::OnEnabled() {
    vn::delayCallIgnoreTimeScale(0, [panel = Ref<ResearchHunterPanel>(this)] {
        if (panel && panel->object->ActiveInHierarchy())
            panel->ScrollToNext();
    });
}

void ResearchHunterPanel::ScrollToNext() {
    auto next = std::ranges::find_if(researchHunterItems, &ResearchHunterItem::IsNotice);
    if (next == researchHunterItems.end())
        next = std::ranges::find_if_not(researchHunterItems, &ResearchHunterItem::IsComplete);
    if (next != researchHunterItems.end())
        TweenVnExtension::DOScrollToItem(researchDungeonParent->GetComponentInParent<ScrollRect>(),
                                         (*next)->object, false);
}

void ResearchHunterPanel::OnChangeHeroes() {
    for (ResearchHunterItem* entry : researchHunterItems)
        entry->RefreshInfo();
    _RefreshNotice();
}

void ResearchHunterPanel::_RefreshNotice() {
    noticeChild->SetNotice(HeroWidgets::RefreshDots(researchHunterItems));
}
