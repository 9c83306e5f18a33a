/*
 * Takes a skill through casting, channeling, recovery and post delay, and fires its creators
 * during channeling. OnStartSkill sets the first phase, OnStep counts the time down, and Advance
 * moves on when it is used up. OnCancelSkill cuts this short, and the haste read at the start
 * divides every length until the next use.
 */
#include "battle/skills/SkillStateCasting.h"

#include <numeric>

#include "battle/skills/Skill.h"
#include "engine/loop/Clock.h"

REGISTER_COMPONENT(SkillStateCasting)

void SkillStateCasting::OnCreated() {
    skill = GetComponent<Skill>();
    skill->eventStartSkill.Add(this, &SkillStateCasting::OnStartSkill);
    skill->eventCancelSkill.Add(this, &SkillStateCasting::OnCancelSkill);
    // The lengths are summed without haste.
    totalTime = std::accumulate(channelingTime.begin(), channelingTime.end(),
                                castTime + recoverTime + postDelayTime);
}

bool SkillStateCasting::CanComboStart() const {
    return currentState == State::PostDelay ||
           (currentState == State::Recover && remainRecoverComboTime <= 0);
}

void SkillStateCasting::OnStartSkill(Skill&) {
    haste = skill->skillUseInfo.haste;
    usingSkill = true;
    numChanneling = 0;
    currentState = State::Casting;
    remainStateTime = castTime / haste;
}

void SkillStateCasting::OnStep() {
    // A cancelled use still has its recovery to run, so time left keeps the count going.
    if (remainStateTime <= 0 && !usingSkill)
        return;
    remainStateTime -= float(Clock::Step);
    if (remainRecoverComboTime > 0)
        remainRecoverComboTime -= float(Clock::Step);
    // Phases without length pass in one step, and what a phase ran over counts for the next.
    while (remainStateTime <= 0 && currentState != State::Ready)
        Advance();
}

void SkillStateCasting::Advance() {
    switch (currentState) {
        case State::Casting:
            currentState = State::Channeling;
            // Adding carries the overrun along: -0.01 and an interval of 0.2 leave 0.19. At least
            // one interval must exist.
            remainStateTime += channelingTime[numChanneling] / haste;
            break;
        case State::Channeling:
            skill->Create(numChanneling, 0, nullptr);
            // The creation may have ended the use: a blow thrown back can kill the caster.
            if (currentState != State::Channeling || !usingSkill)
                break;
            if (numChanneling + 1 < int(channelingTime.size())) {
                remainStateTime += channelingTime[++numChanneling] / haste;
            } else {
                currentState = State::Recover;
                // remainStateTime is 0 or below here, so the overrun also comes off the combo
                // wait.
                remainRecoverComboTime = recoverComboTime / haste + remainStateTime;
                remainStateTime += recoverTime / haste;
            }
            break;
        case State::Recover:
            currentState = State::PostDelay;
            skill->EndRecover();
            remainStateTime += postDelayTime / haste;
            break;
        case State::PostDelay:
            currentState = State::Ready;
            remainStateTime = 0;
            // After a cancel the flag is already down and EndSkill isn't called. It is cleared
            // before the call, so a use started from there keeps its own.
            if (std::exchange(usingSkill, false))
                skill->EndSkill();
            break;
        case State::Ready:
            break;
    }
}

void SkillStateCasting::OnCancelSkill(Skill&, bool resetCool) {
    usingSkill = false;
    // During casting nothing has been fired, so there is nothing to recover from.
    if (resetCool || currentState == State::Casting) {
        currentState = State::Ready;
        remainStateTime = 0;
    } else if (currentState == State::Channeling) {
        currentState = State::Recover;
        remainStateTime = recoverTime / haste;
        remainRecoverComboTime = recoverComboTime / haste;
        // OnStep does nothing for a cancelled use without time left, so phases of no length are
        // skipped here, or the state would never reach Ready.
        if (remainStateTime == 0) {
            remainStateTime = postDelayTime / haste;
            currentState = remainStateTime == 0 ? State::Ready : State::PostDelay;
        }
    }
}
