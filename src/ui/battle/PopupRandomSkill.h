#pragma once

#include <vector>

#include "ui/battle/RandomSkillItem.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/Glance.h"

class HorizontalLayoutGroup;

// Shows the skills that a new stage level offers, and which one was taken. The fight goes on behind
// it, so it takes no place on the stack of the back key.
class PopupRandomSkill : public BaseFrame {
    COMPONENT(PopupRandomSkill, BaseFrame, textTitle, dim, cards, note, waitsBehind)
    REQUIRED(textTitle, dim, cards, note)

    Ref<Label> textTitle;
    Ref<Image> dim;
    Ref<SceneObject> cards;
    // Says in a line below the fight what was chosen by itself.
    Ref<RandomSkillItem> note;
    Ref<SceneObject> waitsBehind;  // the cards come when the player has closed this
    std::vector<Ref<RandomSkillItem>> randomSkillItems;
    Ref<HorizontalLayoutGroup> layoutGroup;  // of the child "Frame/Items"

    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;
    void OnFirstRun() override { RefreshSetup(); }
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

    // --- no caller in the game yet
    void TestRandomSkill();  // for developers: the offer of level 1, with three cards

private:
    void ShowRandomSkills();
    void OnClickItem(RandomSkillItem& item);
    void OnChoose(int card, Skill& skill);
    void OnClose();
    // The chosen card shrinks into its hero while all else fades, unless the next offer comes
    // first.
    void FlyToHero(RandomSkillItem& card);
    void ShowLeaving(float way);
    std::vector<Vec3> GetCardPlaces();
    void FanOut();
    void FadeNote();
    bool Waits() const;
    void ShowCards(bool value);

    Ref<RandomSkillItem> chosen;
    Tween leaving;
    float dimAlpha = 0;
    Glance dealt;
};
