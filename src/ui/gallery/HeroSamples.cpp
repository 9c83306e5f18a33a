// What fills the gallery's screens of heroes.

#include "data/tables/CostumeCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/heroes/CharacterUpgradeButton.h"
#include "ui/heroes/CharacterUpgradeGroup.h"
#include "ui/heroes/LivingHero.h"
#include "ui/heroes/PopupNewHero.h"
#include "ui/heroes/costume/CostumeItem.h"

// Greets the player's first hero whenever the popup is opened: once in battle, once outside.
class NewHeroSample : public Component {
    COMPONENT(NewHeroSample, Component)

    void OnEnabled() override { greeted = false; }
    // std::exchange sets the flag and returns its old value, so the greeting runs in the first
    // frame after the component is enabled and not again until OnEnabled clears the flag. inBattle
    // is flipped before it is passed on: the first opening passes true, the second false.
    void OnFrame() override {
        if (!std::exchange(greeted, true))
            GetComponent<PopupNewHero>()->Show(*User::instance->attrList.at(0),
                                               inBattle = !inBattle);
    }

private:
    bool greeted = false, inBattle = false;
};
REGISTER_COMPONENT(NewHeroSample)

// No costume, one for gems and one for tickets.
class CostumeSample : public Component {
    COMPONENT(CostumeSample, Component, list, hero, upgrades)

    Ref<SceneObject> list;
    Ref<LivingHero> hero;
    Ref<CharacterUpgradeGroup> upgrades;

    void OnFirstRun() override {
        forGems.uniqueId = "sampleHat";
        forGems.saleType = CostumeCsvData::SaleType::dia;
        forTickets.uniqueId = "sampleCrown";
        forTickets.saleType = CostumeCsvData::SaleType::costumeTicket;
        forGems.price = forTickets.price = 300;
        // The null row stands for the entry without a costume, so entry 0 is handled by the same
        // loop as the other two.
        const CostumeCsvData* rows[] = {nullptr, &forGems, &forTickets};
        for (int i = 0; i < int(std::size(rows)); ++i) {
            auto& item = ListEntries::At<CostumeItem>(*list, i);
            item.SetData(rows[i], int(CostumeCsvData::Type::hat));
            item.eventOnClick.Add(this, &CostumeSample::Choose);
        }
        hero->Show(*User::instance->attrList.at(0));
        upgrades->SetCharacterUpgrade(10);
        upgrades->upgradeButtons.at(0)->SetNull();
        // Activation comes after SetNull, so that the emptied button is on view whatever SetNull
        // did to its object.
        upgrades->upgradeButtons.at(0)->object->SetActive(true);
    }

private:
    void Choose(CostumeItem& chosen) {
        // Entries are compared by address, so the mark goes to the clicked one and is cleared on
        // the others.
        for (CostumeItem* item : ListEntries::Of<CostumeItem>(*list))
            item->imageSelected->SetActive(item == &chosen);
        hero->Cheer();
    }

    // Members rather than locals of OnFirstRun, so that the addresses given to the entries stay
    // valid as long as this component does.
    CostumeCsvData forGems, forTickets;
};
REGISTER_COMPONENT(CostumeSample)
