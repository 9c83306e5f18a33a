/*
 * Turns the battle's roll button into a hero's skill button and checks when a click uses the
 * skill, when a press makes the frame flash and what remains without a skill. The fixture opens
 * the game and prepares the button; the tests then call its handlers directly and read the outcome
 * from the hero or from the frame's material.
 */
#include "battle/skills/Skill.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Forcer.h"
#include "battle/units/SkillUser.h"
#include "core/present/EffectProperties.h"
#include "data/tables/SkillCsvData.h"
#include "grounds/GameGround.h"
#include "player/AttributeContainer.h"
#include "ui/battle/SkillUsePanel.h"

namespace {
// The battle's roll button, put to the other uses of a skill button.
class SkillBar : public GameGround {
protected:
    static constexpr const char* path = "SafeArea/Battle/Keys/Roll";

    SkillBar() {
        Open();
        Run(2);
        button = &Get<SkillButton>(path);
        // The frame is the image on the button's own object. It gets the effect material because
        // Flash reads the flash amount from there.
        button->imageFrame = &Get<Image>(path);
        button->imageFrame->material = Material::Shared("UI/Effect");
    }
    float Flash() { return TweenVnExtension::GetFlashAmount(button->imageFrame.Get()); }

    SkillButton* button;
};
}  // namespace

TEST_F(SkillBar, AHerosButtonUsesItsSkillOnlyOnceThatIsLearnt) {
    AttributeContainer& hero = *Stage().battleCharacters[0].at(0);
    button->SetSkillForDebug(0, 2);
    EXPECT_EQ(button->icon->sprite, CharacterIconSystem::GetChracterIcon(hero.Name()));
    Skill* skill = button->GetSkill();
    ASSERT_TRUE(skill);
    // Another skill, a stun or a push would have to end first.
    while (hero.skillUser->currentActiveSkill || hero.forcer->IsAppliedCantMoveForce())
        Run(0.05);
    // With no cooldown left, the level alone decides whether the click works.
    skill->remainCoolTime = 0;
    PointerEvent tap;
    // Level 0 has to come first: after a click that works the skill would be running, and the
    // check that nothing started would fail.
    for (int level : {0, 1}) {
        skill->randomLevel = level;
        button->OnPointerClick(tap);
        EXPECT_EQ(hero.skillUser->currentActiveSkill.Get() == skill, level == 1);
    }

    // Places count from 0, so the party's size is the first place without a hero.
    button->SetSkillForDebug(int(Stage().battleCharacters[0].size()), 2);
    EXPECT_FALSE(IsOpen(path)) << "nobody stands at that place";
}

TEST_F(SkillBar, AButtonLightsUpWhilePressedAndIsABareFrameWithoutASkill) {
    button->csvData = SkillCsvData::listDict.at("ArcherR").at(1);
    button->ShowButtonDownEffect();
    Run(.2);
    EXPECT_EQ(Flash(), 1);
    button->ShowButtonUpEffect();
    Run(.5);
    EXPECT_EQ(Flash(), 0);

    button->SetSkill("", 1);
    EXPECT_FALSE(button->icon->object->ActiveSelf());
    EXPECT_EQ(button->imageFrame->sprite, CharacterIconSystem::GetRankCharacterFrame(1));
    button->ShowButtonDownEffect();
    Run(.2);
    EXPECT_EQ(Flash(), 0);
}
