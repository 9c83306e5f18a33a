#pragma once

#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class SlicedProgressBar;

// One hero as a picture: portrait, frame and letter of its rank, element, role, level. Parts that a
// layout leaves out are not shown.
class CharacterIconUI : public Component {
    COMPONENT(CharacterIconUI, Component, icon, imageElement, imageRule, imageGrade, imageFrame,
              imageLevelGradeFrame, textLevel, expProgressBar, textPower, textGrade, textName)
    REQUIRED(icon, imageGrade, imageFrame)

    Ref<Image> icon;
    Ref<Image> imageElement, imageRule;
    Ref<Image> imageGrade, imageFrame;
    Ref<Image> imageLevelGradeFrame;
    Ref<Label> textLevel;
    Ref<SlicedProgressBar> expProgressBar;
    Ref<Label> textPower, textGrade, textName;

    // By the hero's table id.
    void SetData(const std::string& name, int level, int grade, int upgrade, int basePastMemory,
                 int randomBuffPastMemory, float expRate);
    void SetNullData();  // an empty place

    // --- no caller in the game yet
    void SetName(const std::string& name);
    void SetColorActive(bool colorActive, bool applyValue);
};
