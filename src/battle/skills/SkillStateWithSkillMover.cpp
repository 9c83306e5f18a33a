/*
 * Drives a use from the events of its Skill and its movers. OnStartSkill prepares the movers, each
 * arrival hands over to the next, and the last one opens Recover, then PostDelay, then Ready; a
 * phase without time is passed over. OnStep counts these phases down in fixed steps. OnCreated has
 * to run first, since it finds the skill and joins the events.
 */
#include "battle/skills/SkillStateWithSkillMover.h"

#include "battle/skills/Skill.h"
#include "battle/skills/SkillMover.h"
#include "engine/loop/Clock.h"

REGISTER_COMPONENT(SkillStateWithSkillMover)

void SkillStateWithSkillMover::OnCreated() {
    skill = GetComponent<Skill>();
    skill->eventStartSkill.Add(this, &SkillStateWithSkillMover::OnStartSkill);
    skill->eventCancelSkill.Add(this, &SkillStateWithSkillMover::OnCancelSkill);
    // The order in which the components are returned becomes the order in which they run.
    for (SkillMover* mover : object->GetComponents<SkillMover>()) {
        skillMovers.push_back(mover);
        mover->eventTargetArrive.Add(this, &SkillStateWithSkillMover::OnTargetArrive);
    }
}

bool SkillStateWithSkillMover::CanComboStart() const {
    return currentState == State::PostDelay ||
           (currentState == State::Recover && remainRecoverComboTime <= 0);
}

void SkillStateWithSkillMover::OnStartSkill(Skill&) {
    haste = skill->skillUseInfo.haste;
    usingSkill = true;
    skillMoverIdx = 0;
    currentState = State::Moving;
    remainStateTime = 0;
    // The first may arrive at once, and with it the whole use may be over.
    for (int i = 0; i < int(skillMovers.size()) && usingSkill; ++i) {
        // The later ones are initialised here too, but enabled in OnTargetArrive.
        if (i == 0)
            skillMovers[0]->enabled = true;
        skillMovers[i]->Init(i, skill->target, haste);
    }
}

void SkillStateWithSkillMover::OnTargetArrive(SkillMover&) {
    if (skillMoverIdx + 1 < int(skillMovers.size())) {
        skillMovers[skillMoverIdx]->enabled = false;
        skillMovers[++skillMoverIdx]->enabled = true;
        return;
    }
    currentState = State::Recover;
    // OnStep has counted below zero during the movement; without this reset EndRecovery would take
    // all that time off the post delay.
    remainStateTime = 0;
    if (recoverTime > 0) {
        remainRecoverComboTime = recoverComboTime / haste;
        remainStateTime = recoverTime / haste;
    } else {
        EndRecovery();
    }
}

void SkillStateWithSkillMover::EndRecovery() {
    skill->EndRecover();
    if (postDelayTime > 0) {
        currentState = State::PostDelay;
        // Adds to what is left, so an overshoot carries over: -0.01 and a delay of 0.5 at haste 1
        // leave 0.49.
        remainStateTime += postDelayTime / haste;
        return;
    }
    usingSkill = false;
    currentState = State::Ready;
    remainStateTime = 0;
    skill->EndSkill();
}

void SkillStateWithSkillMover::OnStep() {
    if (currentState == State::Ready)
        return;
    remainStateTime -= float(Clock::Step);
    if (remainRecoverComboTime > 0)
        remainRecoverComboTime -= float(Clock::Step);
    if (remainStateTime > 0)
        return;
    if (currentState == State::Recover) {
        EndRecovery();
    } else if (currentState == State::PostDelay) {
        currentState = State::Ready;
        remainStateTime = 0;
        // A cancel has already cleared usingSkill, so a post delay that runs on after it ends
        // without EndSkill.
        if (std::exchange(usingSkill, false))
            skill->EndSkill();
    }
}

void SkillStateWithSkillMover::OnCancelSkill(Skill&, bool resetCool) {
    usingSkill = false;
    // Without resetCool a cancelled movement still pays its recovery, and a recovery or post delay
    // under way runs on.
    if (resetCool) {
        currentState = State::Ready;
        remainStateTime = 0;
    } else if (currentState == State::Moving) {
        currentState = State::Recover;
        remainRecoverComboTime = recoverComboTime / haste;
        remainStateTime = recoverTime / haste;
    }
}
