/*
 * Declares an effect that answers its target's death with a heal, sized as a fixed amount or a
 * share of full life.
 */
#pragma once

#include "battle/effects/SkillEffectEvent.h"

class Life;

// Its target lives on after a deadly blow.
class SkillEffectSurvive : public SkillEffectEvent {
    COMPONENT(SkillEffectSurvive, SkillEffectEvent, subType, surviveLife, ignoreHealBan,
              surviveUpgrade)
    ENUM_MEMBER(SubType, Value, Rate)  // of its full life

    SubType subType = SubType::Value;
    // Points of life with Value, a fraction with Rate, so 1 means full life there.
    double surviveLife = 1;
    bool ignoreHealBan = false;
    UpgradeType surviveUpgrade = UpgradeType::none;

    std::vector<std::string> GetFormatedDesc(int level) const override;
    bool StartDuration() override;
    void EndDuration() override;

private:
    double OnBeforeApplyDead(Life& dying);
};
