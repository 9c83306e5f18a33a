#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/units/ObjectCreators.h"

// Serves every unit of the caster's side, also those who join later.
class SkillEffectTeamBuff : public SkillEffectDuration {
    COMPONENT(SkillEffectTeamBuff, SkillEffectDuration, teamBuffEffects)

    ObjectCreators teamBuffEffects;

    bool StartDuration() override;
    void EndDuration() override;

private:
    void Serve(AttributeContainer& unit);

    bool addEvent = false;  // listens for those who join
};
