/*
 * Lists the player's heroes and shows the chosen one in the panel, as a living figure and by name
 * and power. Opening the row and tapping a hero both end in Choose, which hands the hero to the
 * panel before ShowName reads it back from there. When levels change in the panel, its event
 * rewrites the name line with the new power.
 */
#include "ui/heroes/research/SpecialHeroRow.h"

#include "data/tables/CharacterCsvData.h"
#include "data/text/NumberHelper.h"
#include "player/AttributeContainer.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/LivingHero.h"
#include "ui/heroes/research/CharacterSpecialPanel.h"

REGISTER_COMPONENT(SpecialHeroRow)

void SpecialHeroRow::OnCreated() {
    // The pattern is there from the start, so the callback for added entries in OnEnabled doesn't
    // reach it and it is connected here.
    heroParent->Child(0)->GetComponent<CharacterButton>()->eventClick.Add(
        this, &SpecialHeroRow::OnClickHero);
    panel->eventChangeLevels.Add(this, [this] {
        ShowName();
        // A change that leaves no special levels at all gets no cheer.
        if (panel->currentAttr->characterInfo->GetTotalSpecialLevel() > 0)
            livingHero->Cheer();
    });
}

void SpecialHeroRow::OnEnabled() {
    const CharacterPanel::Heroes heroes = User::instance->GetAttrsForPowerSort();
    // The fallback to heroes.front() below needs at least one hero.
    if (heroes.empty())
        return;
    for (size_t i = 0; i < heroes.size(); ++i)
        ListEntries::At<CharacterButton>(*heroParent, int(i), [this](CharacterButton& added) {
            added.eventClick.Add(this, &SpecialHeroRow::OnClickHero);
        }).SetAttributeContainer(heroes[i]);

    AttributeContainer* hero = panel->currentAttr ? panel->currentAttr : heroes.front();
    const CharacterPanel* screen = CharacterPanel::instance;
    // The hero screen wins only if its hero differs from the one remembered. With A chosen there
    // and B tapped here, reopening the row keeps B; once C is chosen there, C is taken here too.
    if (screen && screen->currentAttr && screen->currentAttr.Get() != ofHeroScreen.Get())
        hero = ofHeroScreen = screen->currentAttr;
    Choose(*hero);
}

void SpecialHeroRow::OnClickHero(CharacterButton& button) {
    // A tap on the hero already shown does nothing, so the item picked in the panel stays as it
    // is.
    if (button.attributeContainer.Get() != panel->currentAttr.Get())
        Choose(*button.attributeContainer);
}

void SpecialHeroRow::Choose(AttributeContainer& hero) {
    for (CharacterButton* button : ListEntries::Of<CharacterButton>(*heroParent))
        button->imageSelected->SetActive(button->attributeContainer.Get() == &hero);
    // This comes first, because ShowName reads the panel's current hero.
    panel->SetCurrentAttr(&hero);
    // The panel begins with physical attack, which gives mages and healers nothing.
    if (hero.csvData->attackType == AttackType::magical)
        panel->OnClickItem(1);
    livingHero->Show(hero);
    ShowName();
}

void SpecialHeroRow::ShowName() {
    const AttributeContainer& hero = *panel->currentAttr;
    textName->text =
        Format("{0}\n<size=80%><color=#FFD979>{1}</color></size>", hero.csvData->name,
               Format(LC("전투력 : {0}"), NumberHelper::GetNumString(hero.GetPower(), 0)));
}
