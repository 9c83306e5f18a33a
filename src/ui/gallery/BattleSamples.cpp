/*
 * Puts an overlay in place on the first run, makes the raid rows selectable and fills the result
 * row from the current hero.
 */
#include "ui/gallery/BattleSamples.h"

#include "player/AttributeContainer.h"
#include "ui/battle/RaidItem.h"
#include "ui/heroes/CharacterButton.h"

REGISTER_COMPONENT(BattleSamples)

void BattleSamples::OnFirstRun() {
    Instantiate(*overlayPref);
    for (RaidItem* raid : raids->GetComponentsInChildren<RaidItem>())
        raid->eventClick.Add(this, [this](RaidItem& chosen) {
            // Visiting all rows switches the earlier choice off.
            for (RaidItem* other : raids->GetComponentsInChildren<RaidItem>())
                other->imageSelected->SetActive(other == &chosen);
        });
    const AttributeContainer& hero = *CharacterButton::GetCurrentAttr();
    share->characterSimple->SetData(hero.UniqueId(), hero.Level(), hero.Grade(), 0, 0, 0, 0);
}
