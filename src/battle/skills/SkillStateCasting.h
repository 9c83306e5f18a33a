#pragma once

#include <vector>

#include "battle/skills/ISkillState.h"

class Skill;

// A use in timed phases: cast, one creation for each channelling step, recovery, post delay.
// Haste divides them all.
class SkillStateCasting : public ISkillState {
    COMPONENT(SkillStateCasting, ISkillState, castTime, channelingTime, recoverTime, postDelayTime,
              recoverComboTime)
    ENUM_MEMBER(State, Ready, Casting, Channeling, Recover, PostDelay)

    float castTime = 0;
    std::vector<float> channelingTime;
    float recoverTime = 0;
    float postDelayTime = 0;
    float recoverComboTime = 0;  // from this moment of the recovery a combo may go on

    State currentState = State::Ready;
    float remainStateTime = 0;
    int numChanneling = 0;
    float remainRecoverComboTime = 0;
    Ref<Skill> skill;
    bool usingSkill = false;
    float haste = 1;
    float totalTime = 0;

    bool CanCancel() const override { return currentState != State::Recover; }
    bool CanStart() const override { return currentState == State::Ready; }
    bool CanComboStart() const override;
    float GetTotalStateTime() const override { return totalTime; }
    float GetPreStateTime() const override { return castTime; }

    void OnCreated() override;
    void OnStep() override;

private:
    void OnStartSkill(Skill&);
    void OnCancelSkill(Skill&, bool resetCool);
    void Advance();
};
