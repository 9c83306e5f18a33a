#pragma once

#include "battle/units/TargetTypeCreator.h"

// Puts effects on units: rolls whether they land, tells both sides about the hit, and refreshes a
// lasting effect that is there already instead of adding a second one.
class SkillEffectCreator : public TargetTypeCreator {
    COMPONENT(SkillEffectCreator, TargetTypeCreator, createRate, createRates, skillEffectPref,
              damageRates, drainValues, duplicateDuration, overrideInfo, isHarmful, canReflex,
              canParry, canDodge, canSplash, canEvent, addtionalCritical)

    float createRate = 1;
    std::vector<float> createRates;     // by the creator's place in its list
    Ref<CreatedStuff> skillEffectPref;  // none: the stage's plain blow, with the next two
    std::vector<float> damageRates;
    std::vector<float> drainValues;
    int duplicateDuration = 1;  // how often a lasting effect stacks
    // Its own name and the next six replace those of the use.
    bool overrideInfo = false;
    bool isHarmful = false;
    bool canReflex = false;
    bool canParry = false;
    bool canDodge = false;
    bool canSplash = false;
    bool canEvent = true;
    float addtionalCritical = 0;

    using TargetTypeCreator::Create;
    CreatedStuff* Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                         Vec3 targetPosition, SkillUseInfo& info) override;
    virtual CreatedStuff* GetSkillEffectPref() const { return skillEffectPref; }
    virtual CreatedStuff* CreateSkillEffect(SceneObject& creator, SceneObject& target,
                                            CreatedStuff* pref);
    float GetCreateRate(const SkillUseInfo& info) const;
    bool CheckHit(SceneObject& creator, SceneObject& target, SkillUseInfo& info);
    // Another one beside it that serves the same targets with an effect of its own, sometimes.
    SkillEffectCreator& CopyWith(CreatedStuff& pref, float rate) const;

private:
    bool RefreshRunning(const SceneObject& target, const CreatedStuff& pref, SkillUseInfo& info);
};
