/*
 * Ties a fresh effect to its caster, target and sender, and turns its numbers into the text of
 * descriptions. Init fills the references that derived effects read while they act, then hands the
 * effect to SkillEffectSystem. The upgrade lookup is shared: descriptions use it for their
 * figures, and effects may use it for their real strength.
 */
#include "battle/effects/SkillEffect.h"

#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/Life.h"
#include "data/tables/SkillUpgradeCsvData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffect)

void SkillEffect::Init(SceneObject& newCreator, SceneObject& newTarget, SceneObject* newSender,
                       const CreateInfo& createInfo) {
    creator = &newCreator;
    target = &newTarget;
    sender = newSender;
    if (object->Parent() != target)
        object->SetParent(target, false);
    // Needs the change of parent first, so that zero means the target's own place.
    object->SetLocalPosition({});
    creatorAttr = newCreator.GetComponent<AttributeContainer>();
    targetAttr = newTarget.GetComponent<AttributeContainer>();
    skillUseInfo = createInfo;
    // Comes last, so the system receives the effect with its references and use info already
    // filled.
    SkillEffectSystem::instance->Add(*this);
}

bool SkillEffect::CanApply(const SectorEntity& unit) const { return !unit.life->IsDead(); }

std::string SkillEffect::GetDescStr(float value) {
    return NumberText(value, value >= 10 ? "N0" : "N2");
}

std::string SkillEffect::ColoredDesc(double value) {
    return Format("<color=#ff0000ff>{0}</color>", GetDescStr(float(value)));
}

void SkillEffect::AddGrown(std::vector<std::string>& figures, double value, UpgradeType type,
                           int level) {
    if (type != UpgradeType::none)
        figures.push_back(ColoredDesc(value * UpgradeMultiplier(type, level)));
}

double SkillEffect::UpgradeMultiplier(UpgradeType type, int level) {
    if (type == UpgradeType::none)
        return 1;
    auto row = SkillUpgradeCsvData::dict.find(EnumName(type));
    // An unknown type or a level outside the row leaves a figure unchanged. With a row of 1, 1.1,
    // 1.2, level 2 gives 1.2.
    if (row == SkillUpgradeCsvData::dict.end() || level < 0 || level >= int(row->second.size()))
        return 1;
    return row->second[level];
}
