#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/units/ObjectCreators.h"

// Fires its creators again and again while it lasts; without any it strikes a plain blow each time.
class SkillEffectPeriodic : public SkillEffectDuration {
    COMPONENT(SkillEffectPeriodic, SkillEffectDuration, periodicTime, startApply, periodicEffects,
              periodicUpgrade, damageRates, drainValues, periodicMultiply, maxPeriodicMultiply)

    float periodicTime = 0;
    bool startApply = false;  // once at the beginning as well
    ObjectCreators periodicEffects;
    UpgradeType periodicUpgrade = UpgradeType::none;
    std::vector<float> damageRates;
    std::vector<float> drainValues;
    float periodicMultiply = 0;  // how much stronger each time
    int maxPeriodicMultiply = 0;

    void Init(SceneObject& newCreator, SceneObject& newTarget, SceneObject* newSender,
              const CreateInfo& createInfo) override;
    bool StepBySystem() override;
    std::vector<std::string> GetFormatedDesc(int level) const override;
    int TickCount() const;  // how often it will fire

private:
    void Tick();
    float Period() const;

    float remainPeriodicTime = 0;
    int periodicCount = 0;
    float haste = 1;
};
