/*
 * Declares a casting state whose length hangs on when its movers arrive, not on a set cast time;
 * both time getters answer 0.
 */
#pragma once

#include <vector>

#include "battle/skills/ISkillState.h"

class Skill;
class SkillMover;

// A use that is a movement: the skill's movers carry the unit one after another and fire its
// creators; then it recovers.
class SkillStateWithSkillMover : public ISkillState {
    COMPONENT(SkillStateWithSkillMover, ISkillState, recoverTime, postDelayTime, recoverComboTime)
    ENUM_MEMBER(State, Ready, Moving, Recover, PostDelay)

    float recoverTime = 0;
    float postDelayTime = 0;
    // Counted from the start of the recovery and divided by haste: 0.2 at haste 2 opens the combo
    // after 0.1.
    float recoverComboTime = 0;

    State currentState = State::Ready;
    // Falls below zero while Moving, where it decides nothing.
    float remainStateTime = 0;
    float remainRecoverComboTime = 0;
    Ref<Skill> skill;
    std::vector<Ref<SkillMover>> skillMovers;
    bool usingSkill = false;
    float haste = 1;
    // Index of the mover now running; each arrival but the last raises it.
    int skillMoverIdx = 0;

    bool CanCancel() const override { return false; }
    bool CanStart() const override { return currentState == State::Ready; }
    bool CanComboStart() const override;
    float GetTotalStateTime() const override { return 0; }
    float GetPreStateTime() const override { return 0; }

    void OnCreated() override;
    void OnStep() override;

private:
    void OnStartSkill(Skill&);
    void OnCancelSkill(Skill&, bool resetCool);
    void OnTargetArrive(SkillMover&);
    void EndRecovery();
};
