#pragma once

#include "engine/ui/Button.h"

class AttributeContainer;
class CharacterCsvData;
class CharacterSimple;

// A hero in the library's list, covered while the player does not own it.
class LibraryCharacterButton : public Component {
    COMPONENT(LibraryCharacterButton, Component, button, characterSimple, imageSelected, imageCover)
    REQUIRED(characterSimple, imageSelected, imageCover)

    Ref<Button> button;
    Ref<CharacterSimple> characterSimple;
    Ref<SceneObject> imageSelected, imageCover;
    Event<LibraryCharacterButton&> eventTouch;
    Ref<AttributeContainer> attributeContainer;
    const CharacterCsvData* csvData = nullptr;  // only where it was given a row and no hero
    int idx = 0;

    void SetAttributeContainer(int place, AttributeContainer& hero);
    void SetCsvData(int place, const CharacterCsvData& row);

    void OnCreated() override;

private:
    void Show(int place, const CharacterCsvData& row);
};
