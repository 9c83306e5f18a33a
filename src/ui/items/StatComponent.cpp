/*
 * Fills the lines of an item's stats, with a badge for the rank where the line has one. Each
 * SetTitleAndValue ends in the overload that takes two strings.
 */
#include "ui/items/StatComponent.h"

#include "data/text/NumberHelper.h"
#include "ui/framework/RankHelper.h"

REGISTER_COMPONENT(StatComponent)
REGISTER_COMPONENT(StatEnchantComponent)
REGISTER_COMPONENT(StatDescription)

void StatComponent::SetTitleAndValue(const std::string& title, const std::string& value) {
    SetTitle(title);
    SetValue(value);
}

void StatComponent::SetTitleAndValue(const std::string& title, double value) {
    SetTitleAndValue(title, NumberHelper::GetNumString(value, 0));
}

void StatEnchantComponent::SetTitleAndValue(const std::string& title, const std::string& value,
                                            int rank) {
    StatComponent::SetTitleAndValue(title, value);
    // Set both ways, so a line that is used again gets its badge back.
    imageGrade->SetActive(rank != -1);
    if (rank >= 0 && rank <= int(Rank::legend))
        textGrade->text = RankHelper::GetLocalString(Rank(rank));
}

void StatDescription::SetVisible(bool value) {
    std::vector<Label*> texts = object->GetComponentsInChildren<Label>(true);
    // Further labels below the object keep their state, and fewer than two are no error.
    for (size_t i = 0; i < 2 && i < texts.size(); ++i)
        texts[i]->object->SetActive(value);
}
