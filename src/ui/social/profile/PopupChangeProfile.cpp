/*
 * Offers the player's heroes as a sorted list of buttons and keeps the one clicked last in a
 * preview. The preview is the only record of the choice: the list marks its selected entry by
 * comparing with it, and OnClickConfirm hands its hero to User. Opening the popup sets the preview
 * back to the current profile hero, so a choice that was not confirmed is dropped.
 */
#include "ui/social/profile/PopupChangeProfile.h"

#include "engine/res/Preferences.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/PopupSort.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/CharacterPanel.h"

REGISTER_COMPONENT(PopupChangeProfile)

constexpr std::string_view sortKey = "__psortType__";

void PopupChangeProfile::OnCreated() {
    sortType = Preferences::GetInt(sortKey, 0);
    buttonSort->eventClick.Add(this, &PopupChangeProfile::OnClickSort);
    // Buttons already in the list are connected here; those added later are connected by the
    // callback in SetSelectCharacters.
    for (CharacterButton* button : ListEntries::Of<CharacterButton>(*selectCharacterParent))
        ListenTo(*button);
}

void PopupChangeProfile::ListenTo(CharacterButton& button) {
    button.eventClick.Add(this, &PopupChangeProfile::OnClickSelectCharacterButton);
}

void PopupChangeProfile::OnEnabled() {
    BaseFrame::OnEnabled();
    const User& user = *User::instance;
    selectedCharacter->SetAttributeContainer(user.GetAttrByUniqueId(user.userInfo->profileImageId));
    SetSelectCharacters();
}

void PopupChangeProfile::SetSelectCharacters() {
    std::vector<Ref<AttributeContainer>> attrsForSort = User::instance->GetAttrsForPowerSort();
    CharacterPanel::SortCharacter(attrsForSort, sortType, 1, textSort);
    int place = 0;
    for (AttributeContainer* hero : attrsForSort) {
        auto& button = ListEntries::At<CharacterButton>(
            *selectCharacterParent, place++, [this](CharacterButton& copy) { ListenTo(copy); });
        button.SetAttributeContainer(hero);
        // Compares addresses, not ids, so the preview has to hold the very container that User
        // lists, and has to be set before this runs.
        button.imageSelected->SetActive(hero == selectedCharacter->attributeContainer.Get());
    }
}

void PopupChangeProfile::OnClickSelectCharacterButton(CharacterButton& characterButton) {
    selectedCharacter->SetAttributeContainer(characterButton.attributeContainer);
    SetSelectCharacters();
    UiSound::Play(&AudioClips::tabButtonSound);
}

void PopupChangeProfile::OnClickSort() {
    // The answer comes through a callback, so the popup is held by a Ref and tested before use.
    PopupSort::instance->ShowSort(sortType, [self = Ref<PopupChangeProfile>(this)](int chosen) {
        if (self)
            self->OnChangeSort(chosen);
    });
}

void PopupChangeProfile::OnChangeSort(int _sortType) {
    sortType = _sortType;
    Preferences::SetInt(sortKey, sortType);
    SetSelectCharacters();
}

void PopupChangeProfile::OnClickConfirm() {
    if (selectedCharacter->attributeContainer)
        User::instance->SetProfile(*selectedCharacter->attributeContainer);
    SetOff();
}
