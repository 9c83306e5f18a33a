#pragma once

#include "battle/effects/SkillEffectEvent.h"

class Life;

// Keeps what it creates alive only while its target's life is above or below a mark.
class SkillEffectCharacterLifeCondition : public SkillEffectEvent {
    COMPONENT(SkillEffectCharacterLifeCondition, SkillEffectEvent, lifeRate, checkType)

    float lifeRate = 0;
    ValueChecker::CheckType checkType = ValueChecker::CheckType::OrAbove;
    Ref<Life> life;
    bool isCreated = false;

    bool StartDuration() override;
    void EndDuration() override;

private:
    void OnChangeLife(Life&);
    void CreateStuffs();
    void EndStuffs();
};
