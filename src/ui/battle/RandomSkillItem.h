#pragma once

#include <array>
#include <vector>

#include "battle/stage/SkillPick.h"
#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class SkillCsvData;

// A card: one skill of one hero, and how far it has grown.
class RandomSkillItem : public Component {
    COMPONENT(RandomSkillItem, Component, background, imgDescBackground, imageCharacter,
              imageElement, imgSelected, textSkillName, textDesc, textGain, parentStar, objectNew)
    REQUIRED(background, imgDescBackground, imageCharacter, imgSelected, textSkillName, textDesc,
             parentStar, objectNew)

    Ref<Image> background, imgDescBackground, imageCharacter;
    Ref<Image> imageElement;  // optional
    Ref<SceneObject> imgSelected;
    Ref<Button> button;
    Event<RandomSkillItem&> eventOnClick;
    Ref<Label> textSkillName, textDesc;
    Ref<Label> textGain;  // optional; goes with its parent while there is nothing to tell
    Ref<SceneObject> parentStar;
    std::vector<Ref<Image>> imageStars;
    Ref<SceneObject> objectNew;  // the hero cannot use this skill yet
    SkillPick::Card randomSkillInfo;
    const SkillCsvData* skillCsvData = nullptr;

    void SetSkillInfo(const SkillPick::Card& card);
    void RefreshStar();
    void ShowSelectEffect(float duration);
    void ShowWhiteEffect() { imgSelected->SetActive(true); }
    void ResetEffect();
    void ShowAppearEffect(float duration);

    void OnCreated() override;

private:
    std::array<Image*, 3> Surfaces() const;  // what lights up
};
