/*
 * Builds a library of all collectable heroes, with a filter by rank, a portrait and skill
 * descriptions. OnCreated makes one inactive display unit per hero, gives each a list entry, and
 * selects the base entry; OnEnabled then covers those the user does not own. Selecting a hero,
 * tapping a skill and changing the filter share selectedCharacter and selectedSkill, and each
 * change of hero passes through UnselectCharacter, so that an open skill panel never outlasts its
 * hero.
 */
#include "ui/heroes/library/LibraryCharacterFrame.h"

#include <algorithm>
#include <array>

#include "battle/Prefabs.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/heroes/SkillInfoPanel.h"
#include "ui/heroes/library/LibraryCharacterButton.h"

REGISTER_COMPONENT(LibraryCharacterFrame)

namespace {
// The order matches buttonSlots: the button at index i applies entry i. The value -1 lets every
// rank through.
constexpr std::array filters{-1, int(Rank::legend), int(Rank::epic), int(Rank::rare)};

// A unit that never fights and only carries the row and the skills of a hero of level 1.
AttributeContainer& MakeDisplayHero(const CharacterCsvData& row) {
    const SceneObject& pattern = *Prefabs::Load("Prefab/Character/" + row.uniqueId);
    SceneObject& unit = Instantiate(pattern, pattern.Position(), {});
    auto& hero = *unit.GetComponent<AttributeContainer>();
    hero.teamIdx = 0;
    unit.GetComponent<SectorEntity>()->enabled = false;  // no place on the field
    unit.SetActive(true);
    hero.life->SetLife(row.life);
    hero.life->SetTeamColor(0);
    // Switched off again for good once its life and team colour are set; the data below is filled
    // in on the inactive unit.
    unit.SetActive(false);
    hero.characterInfo = std::make_shared<CharacterInfo>(row, 1);
    hero.SetCsvData(row, false);
    hero.skillUser->enabled = false;
    return hero;
}

// Puts the rank's tag and colour around the name; a rank without a case gives the bare name.
std::string RankedName(const CharacterCsvData& row) {
    switch (row.rank) {
        case Rank::legend:
            return Format(LC("<color=#FFA74E>[전설] {0}</color>"), row.name);
        case Rank::epic:
            return Format(LC("<color=#FF99FF>[영웅] {0}</color>"), row.name);
        case Rank::rare:
            return Format(LC("<color=#6EF6FF>[희귀] {0}</color>"), row.name);
        case Rank::mythic:
            return Format(LC("<color=#FF7A7A>[신화] {0}</color>"), row.name);
        default:
            return row.name;
    }
}
}  // namespace

void LibraryCharacterFrame::OnCreated() {
    // Captures the index by value, as each handler outlives the loop. The checked lookup requires
    // at least as many buttons as filters.
    for (size_t i = 0; i < filters.size(); ++i)
        buttonSlots.at(i)->eventClick.Add(this, [this, i] { OnClickFilter(filters[i]); });
    for (Button* button : skillButtons)
        button->eventClick.Add(this, [this, button] { OnSelectSkill(*button); });
    BuildList();
    // Relies on BuildList having given this button a hero, which the selection dereferences.
    OnSelectCharacterButton(*baseCharacterButton);
}

void LibraryCharacterFrame::BuildList() {
    std::vector<AttributeContainer*> heroes;
    // Pets have no rank letter: skills call them, and nobody can own one.
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (!row->isMonster && row->subRank != "N")
            heroes.push_back(&MakeDisplayHero(*row));
    // Highest rank first; being stable, the sort keeps heroes of equal rank in the table's order.
    std::ranges::stable_sort(heroes, std::greater(),
                             [](auto* hero) { return hero->csvData->rank; });

    for (size_t i = 0; i < heroes.size(); ++i) {
        auto& entry =
            ListEntries::At<LibraryCharacterButton>(*baseCharacterButton->object->Parent(), int(i));
        entry.eventTouch.Add(this, &LibraryCharacterFrame::OnSelectCharacterButton);
        entry.object->SetActive(true);
        entry.SetAttributeContainer(int(i), *heroes[i]);
        entry.imageSelected->SetActive(false);
        // Uncovered for now; ownership is looked up in OnEnabled, so that heroes gained since the
        // last visit are uncovered too.
        entry.imageCover->SetActive(false);
        characterButtons.emplace_back(&entry);
    }
}

void LibraryCharacterFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    for (LibraryCharacterButton* entry : characterButtons) {
        const AttributeContainer* owned =
            User::instance->GetAttrByUniqueId(entry->attributeContainer->UniqueId());
        // A unit the user data knows but whose myCharacterIdx is negative counts as not owned.
        entry->imageCover->SetActive(!owned || owned->myCharacterIdx < 0);
    }
}

void LibraryCharacterFrame::UnselectCharacter() {
    // Choosing the open skill a second time closes it, so this call hides the panel and clears its
    // mark.
    if (selectedSkill)
        OnSelectSkill(*selectedSkill);
    if (selectedCharacter)
        selectedCharacter->imageSelected->SetActive(false);
    selectedCharacter = nullptr;
}

void LibraryCharacterFrame::OnSelectCharacterButton(LibraryCharacterButton& characterButton) {
    // Comes first, so that a description of the former hero does not stay open under the new one.
    UnselectCharacter();
    selectedCharacter = &characterButton;
    characterButton.imageSelected->SetActive(true);
    const AttributeContainer& hero = *characterButton.attributeContainer;
    ShowHero(*hero.csvData);
    // Each skill button stands for the slot of its index, so the hero needs at least as many
    // skills as there are buttons.
    for (size_t slot = 0; slot < skillButtons.size(); ++slot)
        skillButtons[slot]->object->Find("Icon")->GetComponent<Image>()->SetSprite(
            hero.skillUser->skillContainer.skills.at(slot)->skillIcon);
}

void LibraryCharacterFrame::ShowHero(const CharacterCsvData& row) {
    imageCharacter->sprite = CharacterIconSystem::GetChracterIcon(row.uniqueId);
    textName->text = RankedName(row);
    // A layout without an illustration still gets the icon and the name set above.
    if (!imageIllust)
        return;
    imageIllust->sprite = CharacterIconSystem::GetIllust(row.uniqueId);
    // The illustration and the object standing in for it exclude each other: without a sprite, the
    // first is hidden and the second shown.
    imageIllust->object->SetActive(imageIllust->sprite != nullptr);
    if (objectImageReady)
        objectImageReady->SetActive(!imageIllust->sprite);
}

void LibraryCharacterFrame::OnSelectSkill(Button& skillButton) {
    // Tapping the open skill closes it, and without a selected hero nothing opens. With skill 0
    // open, a tap on skill 1 moves the mark and refills the panel, and another tap on skill 1
    // hides it.
    bool opens = selectedCharacter && &skillButton != selectedSkill.Get();
    selectedSkill = opens ? &skillButton : nullptr;
    skillInfoPanel->object->SetActive(opens);
    for (size_t slot = 0; slot < skillButtons.size(); ++slot) {
        bool chosen = skillButtons[slot].Get() == selectedSkill.Get();
        skillButtons[slot]->object->Find("ImageSelected")->SetActive(chosen);
        // Reached only when the panel opens, which requires a selected hero, so the dereference
        // holds.
        if (chosen)
            skillInfoPanel->SetSkillInfo(*selectedCharacter->attributeContainer, int(slot));
    }
}

void LibraryCharacterFrame::OnClickFilter(int slot) {
    // Tapping the active filter again changes nothing and keeps the selected hero.
    if (std::exchange(currentRank, slot) != slot)
        RefreshLibraryCharacters();
}

void LibraryCharacterFrame::RefreshLibraryCharacters() {
    // Emptying the selection first lets the loop below see whether it has chosen a hero yet.
    UnselectCharacter();
    for (LibraryCharacterButton* entry : characterButtons) {
        bool shown =
            currentRank == -1 || currentRank == int(entry->attributeContainer->csvData->rank);
        entry->object->SetActive(shown);
        // The first entry that passes the filter becomes the selection. If none passes, none is
        // selected, and OnSelectSkill then refuses to open a skill.
        if (shown && !selectedCharacter)
            OnSelectCharacterButton(*entry);
    }
}
