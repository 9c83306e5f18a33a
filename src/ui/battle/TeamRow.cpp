/*
 * Pairs the children in order with the ids: a place past the list's end, or an id without a hero,
 * gives null, which hides the button.
 */
#include "ui/battle/TeamRow.h"

#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/heroes/CharacterButton.h"

void ShowTeamRow(const SceneObject& parent, const std::vector<std::string>& heroIds) {
    size_t place = 0;
    for (SceneObject* child : parent.Children()) {
        AttributeContainer* hero =
            place < heroIds.size() ? User::instance->GetAttrByUniqueId(heroIds[place]) : nullptr;
        child->SetActive(hero != nullptr);
        child->GetComponent<CharacterButton>()->SetAttributeContainer(hero);
        ++place;
    }
}
