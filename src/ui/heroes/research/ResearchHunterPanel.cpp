/*
 * Lists the researches of one type and keeps their shared notice up to date. A change of the
 * heroes asks each entry for a redraw and refreshes the dots; an upgrade refreshes only the dots,
 * as the entry that was raised asks for its own redraw. When the panel is enabled, the list opens
 * at the entry that matters next.
 */
#include "ui/heroes/research/ResearchHunterPanel.h"

#include <algorithm>

#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/ListOpening.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(ResearchHunterPanel)

void ResearchHunterPanel::OnCreated() {
    for (const CharacterUpgradeCsvData* row : CharacterUpgradeCsvData::typeListDict.at(type)) {
        // The number of entries kept so far is the index of the next one, so each has to be
        // appended before the next turn.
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
    ListOpening::At(*object, [this]() -> SceneObject* {
        auto next = std::ranges::find_if(researchHunterItems, &ResearchHunterItem::IsNotice);
        // With nothing ready to be raised, the first research below its highest level is taken.
        // When all are complete, there is no entry to open at and the result is null.
        if (next == researchHunterItems.end())
            next = std::ranges::find_if_not(researchHunterItems, &ResearchHunterItem::IsComplete);
        return next == researchHunterItems.end() ? nullptr : (*next)->object;
    });
}

void ResearchHunterPanel::OnChangeHeroes() {
    for (ResearchHunterItem* entry : researchHunterItems)
        entry->RefreshInfo();
    _RefreshNotice();
}

void ResearchHunterPanel::_RefreshNotice() {
    noticeChild->SetNotice(HeroWidgets::RefreshDots(researchHunterItems));
}
