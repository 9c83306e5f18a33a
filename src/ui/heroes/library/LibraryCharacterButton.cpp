/*
 * Shows a library hero from a live unit or from a table row alone, and passes taps on with itself
 * as the argument. Both setters end in Show, which draws from the row.
 */
#include "ui/heroes/library/LibraryCharacterButton.h"

#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "ui/heroes/CharacterSimple.h"

REGISTER_COMPONENT(LibraryCharacterButton)

void LibraryCharacterButton::OnCreated() {
    if (button)
        button->eventClick.Add(this, [this] { eventTouch(*this); });
}

void LibraryCharacterButton::SetAttributeContainer(int place, AttributeContainer& hero) {
    // Leaves csvData untouched; readers of such an entry reach the row through the hero.
    attributeContainer = &hero;
    Show(place, *hero.csvData);
}

void LibraryCharacterButton::SetCsvData(int place, const CharacterCsvData& row) {
    csvData = &row;
    Show(place, row);
}

// The frame has the colour of the hero's rank; the library knows no level.
void LibraryCharacterButton::Show(int place, const CharacterCsvData& row) {
    idx = place;
    if (button)
        button->interactable = true;
    characterSimple->SetData(row.uniqueId, 0, int(row.rank) + 1, 0, 0, 0, 0);
    // Hidden after SetData, so that filling the icon cannot bring the grade back.
    characterSimple->iconUI->imageGrade->object->SetActive(false);
}
