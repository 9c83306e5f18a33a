/*
 * Shows which of the player's heroes can wear a piece. The entries under one parent are reused
 * from the first child on, the template is cloned when they run out, and those left over are
 * hidden.
 */
#include "ui/items/sets/EquipableComponent.h"

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/ui/Image.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(EquipableComponent)

void EquipableComponent::SetEquipmentData(const EquipmentCsvData& equipmentCsvData) {
    object->SetActive(true);
    SceneObject& entries = *baseEquipableCharacter->Parent();
    int next = 0;
    for (const CharacterCsvData* row : equipmentCsvData.equipableCharacters) {
        const AttributeContainer* hero = User::instance->GetAttrByUniqueId(row->uniqueId);
        // A skipped hero uses up no entry, so the faces stay without gaps.
        if (!hero || hero->myCharacterIdx < 0)
            continue;
        SceneObject* entry = entries.Child(next++);
        if (!entry)
            entry = &Instantiate(*baseEquipableCharacter, &entries);
        entry->SetActive(true);
        entry->Child(1)->GetComponent<Image>()->sprite =
            CharacterIconSystem::GetChracterIcon(row->uniqueId);
    }
    // `next` is one past the last face: with 3 faces and 5 children, children 3 and 4 are hidden
    // and Child(5) ends the loop.
    while (SceneObject* entry = entries.Child(next++))
        entry->SetActive(false);
}
