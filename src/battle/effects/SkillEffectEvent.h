#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/RequireChecker.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/ObjectCreators.h"

// Lasts and waits. When something happens it fires its creators: not too often, not too many times,
// and only while its caster meets the requirements.
class SkillEffectEvent : public SkillEffectDuration {
    COMPONENT(SkillEffectEvent, SkillEffectDuration, count, innerCoolTime, requireCheckers,
              objectCreators)

    int count = 0;  // creations before it ends; 0: no limit
    float innerCoolTime = 0;
    float remainInnerCoolTime = 0;
    int remainCount = 0;
    std::vector<RequireChecker> requireCheckers;
    ObjectCreators objectCreators;

    bool StepBySystem() override;
    bool StartDuration() override;
    void EndDuration() override;

    void CreateByEvent(SceneObject& newCreator, SceneObject* newTarget, SceneObject* newSender,
                       Vec3 position, EntityList* exceptTargets, const CreateInfo& createInfo);
    bool IsReady() const;

protected:
    // How strong what it creates is, whatever its own strength.
    virtual double CreatedValueRate() const { return 1; }
    // The chance of the first creator, for descriptions with a "{0}".
    std::string DescribeCreateRate(int rank) const;
};
