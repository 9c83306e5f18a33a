/*
 * Declares the popup for choosing a profile hero, which holds a preview, a list of hero buttons
 * and a sort order.
 */
#pragma once

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"
#include "ui/heroes/CharacterButton.h"

// Lets the player choose the hero by whose picture the others know them.
class PopupChangeProfile : public BaseFrame {
    COMPONENT(PopupChangeProfile, BaseFrame, selectCharacterParent, selectedCharacter, buttonSort,
              textSort)
    REQUIRED(selectCharacterParent, selectedCharacter, buttonSort, textSort)

    Ref<SceneObject> selectCharacterParent;
    // May hold no hero, in which case confirming just closes the popup.
    Ref<CharacterButton> selectedCharacter;  // the preview
    Ref<Button> buttonSort;
    Ref<Label> textSort;
    // Read from the preferences at creation, 0 if none is stored, and written back at each change.
    int sortType = 0;

    void SetSelectCharacters();
    void OnClickSort();
    void OnChangeSort(int _sortType);
    void OnClickSelectCharacterButton(CharacterButton& characterButton);
    void OnClickConfirm() override;

    void OnCreated() override;
    void OnEnabled() override;

private:
    void ListenTo(CharacterButton& button);
};
