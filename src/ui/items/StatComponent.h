#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"

// One line of an item's stats: a name and its value.
class StatComponent : public Component {
    COMPONENT(StatComponent, Component, textTitle, textValue)
    REQUIRED(textTitle, textValue)

    Ref<Label> textTitle, textValue;

    void SetTitle(const std::string& title) { textTitle->text = title; }
    void SetValue(const std::string& value) { textValue->text = value; }
    void SetTitleAndValue(const std::string& title, const std::string& value);
    void SetTitleAndValue(const std::string& title, double value);
};

// A line of stats with a badge that names its rank.
class StatEnchantComponent : public StatComponent {
    COMPONENT(StatEnchantComponent, StatComponent, imageGrade, textGrade)
    REQUIRED(imageGrade, textGrade)

    Ref<SceneObject> imageGrade;
    Ref<Label> textGrade;

    // Rank -1 has no badge; one above legend leaves its text as it is.
    void SetTitleAndValue(const std::string& title, const std::string& value, int rank);
};

// Two labels that come and go together.
class StatDescription : public Component {
    COMPONENT(StatDescription, Component)

    void SetVisible(bool value);
};
