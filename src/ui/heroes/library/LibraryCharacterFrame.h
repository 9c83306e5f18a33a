#pragma once

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

class CharacterCsvData;
class LibraryCharacterButton;
class SkillInfoPanel;

// The book of all heroes, owned or not, the dearest first. The right page shows the chosen one and
// its skills.
class LibraryCharacterFrame : public BaseFrame {
    COMPONENT(LibraryCharacterFrame, BaseFrame, baseCharacterButton, textName, imageCharacter,
              imageIllust, objectImageReady, buttonSlots, skillButtons, skillInfoPanel)
    REQUIRED(baseCharacterButton, textName, imageCharacter, buttonSlots, skillInfoPanel)

    Ref<LibraryCharacterButton> baseCharacterButton;  // the pattern of the others
    Ref<Label> textName;
    Ref<Image> imageCharacter, imageIllust;
    Ref<SceneObject> objectImageReady;      // in the place of a missing illustration
    std::vector<Ref<Button>> buttonSlots;   // all, legend, epic, rare
    std::vector<Ref<Button>> skillButtons;  // by slot, each with the image "Icon"
    Ref<SkillInfoPanel> skillInfoPanel;
    int currentRank = -1;  // all
    Ref<LibraryCharacterButton> selectedCharacter;
    Ref<Button> selectedSkill;
    std::vector<Ref<LibraryCharacterButton>> characterButtons;

    void OnSelectCharacterButton(LibraryCharacterButton& characterButton);
    void OnSelectSkill(Button& skillButton);
    void OnClickFilter(int slot);
    void RefreshLibraryCharacters();
    void UnselectCharacter();

    void OnCreated() override;
    void OnEnabled() override;

private:
    void BuildList();
    void ShowHero(const CharacterCsvData& row);
};
