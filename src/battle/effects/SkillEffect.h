#pragma once

#include <string>
#include <vector>

#include "battle/skills/SkillUseInfo.h"
#include "data/enums/SkillUpgradeType.h"
#include "engine/scene/Component.h"

class AttributeContainer;
class SectorEntity;

// What a skill leaves on a unit: a blow, a heal, or something that lasts. Creators make it on an
// object of its own below the unit; SkillEffectSystem steps it until it has nothing more to do.
class SkillEffect : public Component {
    COMPONENT(SkillEffect, Component, skillIcon, skillEffectName, description)
    using UpgradeType = SkillUpgradeType;
    // Which figure of an effect an upgrade means.
    ENUM_MEMBER(UpgradeValue, none, value, value2, durationTime, periodicTime, surviveLife,
                createRate)

    std::string skillIcon;
    std::string skillEffectName;
    std::string description;

    Ref<SceneObject> creator;  // the caster
    Ref<SceneObject> sender;   // who delivered it: the caster, a projectile, a summon
    Ref<SceneObject> target;
    Ref<AttributeContainer> creatorAttr;
    Ref<AttributeContainer> targetAttr;
    SkillUseInfo skillUseInfo;  // its own copy

    virtual void Init(SceneObject& newCreator, SceneObject& newTarget, SceneObject* newSender,
                      const CreateInfo& createInfo);
    // One physics step; false ends it.
    virtual bool StepBySystem() { return false; }
    virtual bool CanApply(const SectorEntity& unit) const;
    // The figures of its description at a skill level.
    virtual std::vector<std::string> GetFormatedDesc(int level) const { return {}; }
    virtual std::string GetDescription(int rank) const { return description; }

    SceneObject* GetCreator() const { return creator; }
    SceneObject* GetSender() const { return sender; }
    SceneObject* GetTarget() const { return target; }

    static std::string GetDescStr(float value);
    // How a figure has grown at a skill level; 1 without a row for it.
    static double UpgradeMultiplier(UpgradeType type, int level);

protected:
    // The figure as descriptions show it, in red.
    static std::string ColoredDesc(double value);
    // Adds a figure as it has grown at a skill level; one that never grows is left out.
    static void AddGrown(std::vector<std::string>& figures, double value, UpgradeType type,
                         int level);
};
