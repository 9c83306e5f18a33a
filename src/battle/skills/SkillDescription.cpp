// The numbers in the description of a skill, read from the skill as it fights.

#include "battle/effects/SkillEffectAttribute.h"
#include "battle/effects/SkillEffectAura.h"
#include "battle/effects/SkillEffectCreator.h"
#include "battle/effects/SkillEffectDamage.h"
#include "battle/effects/SkillEffectPeriodic.h"
#include "battle/effects/SkillEffectShield.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/ProjectileMove.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStateCasting.h"
#include "battle/units/ProjectileCreator.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

namespace {
using Creators = std::vector<ObjectCreator*>;

// What a projectile does on its way and where it arrives stands in its creator's place.
Creators CountedCreators(const Skill& skill) {
    Creators counted;
    auto add = [&](const ObjectCreators& list) {
        for (const auto& creator : list.creators)
            if (creator)
                counted.push_back(creator);
    };
    for (const auto& creator : skill.objectCreators.creators) {
        auto* shoots = creator ? SceneObject::As<ProjectileCreator>(creator) : nullptr;
        if (!shoots) {
            if (creator)
                counted.push_back(creator);
            continue;
        }
        if (shoots->projectilePref)
            for (auto* move : shoots->projectilePref->object->GetComponents<ProjectileMove>()) {
                add(move->moveCreators);
                add(move->arriveCreators);
            }
    }
    return counted;
}

SkillEffectCreator* At(const Creators& creators, size_t idx) {
    return idx < creators.size() ? SceneObject::As<SkillEffectCreator>(creators[idx]) : nullptr;
}

SkillEffectCreator* ListedAt(const ObjectCreators& list, size_t idx) {
    return idx < list.creators.size() && list.creators[idx]
               ? SceneObject::As<SkillEffectCreator>(list.creators[idx])
               : nullptr;
}

// The effect of a kind that a creator puts on its targets; null without one.
template <class T>
T* EffectOf(const SkillEffectCreator* creator) {
    return creator && creator->skillEffectPref ? creator->skillEffectPref->GetComponent<T>()
                                               : nullptr;
}

double First(const std::vector<float>& values) { return values.empty() ? 0 : values[0]; }

double ValueOf(const Skill& skill, size_t idx, size_t subIdx) {
    SkillEffectCreator* creator = At(CountedCreators(skill), idx);
    if (!creator)
        return 0;
    if (!creator->damageRates.empty())
        return creator->damageRates[0];
    if (auto* damage = EffectOf<SkillEffectDamage>(creator))
        return damage->value;
    if (!creator->skillEffectPref)
        return 0;
    auto instants = creator->skillEffectPref->object->GetComponents<SkillEffectCharacterInstant>();
    return subIdx < instants.size() ? instants[subIdx]->value : 0;
}

double AuraOf(const Skill& skill, size_t idx) {
    auto* aura = EffectOf<SkillEffectAura>(ListedAt(skill.objectCreators, idx));
    auto* creator = aura ? ListedAt(aura->auraEffects, 0) : nullptr;
    return creator ? First(creator->damageRates) : 0;
}

std::string StatText(const SkillEffectAttribute& stat, double multiply) {
    using Measure = SkillEffectAttribute::AttiributeValueType;
    std::string name = EquipmentCsvData::GetAttributeTypeStr(stat.attributeType);
    bool isBuffFactor = stat.valueType == ValueType::Multiply1Buff;
    if (stat.attributeValueType == Measure::Stat && !isBuffFactor) {
        bool grows = stat.value > 0;
        return Format(LocalizeManager::GetString(grows ? "내 {0}의 {1}%만큼 {2} 증가"
                                                       : "내 {0}의 {1}%만큼 {2} 감소"),
                      EquipmentCsvData::GetAttributeTypeStr(stat.valueStat),
                      NumberText(stat.value * multiply * (grows ? 100 : -100), "F0"), name);
    }
    if (stat.attributeValueType == Measure::Value && isBuffFactor) {
        double factor = stat.value < 1 ? 1 / (1 + (1 / double(stat.value) - 1) * multiply)
                                       : 1 + (stat.value - 1) * multiply;
        return Format("{0} x{1}", name, NumberText(factor, "F2"));
    }
    return "error";
}

std::string StatOf(const Skill& skill, size_t idx) {
    for (ObjectCreator* creator : CountedCreators(skill)) {
        auto* effects = SceneObject::As<SkillEffectCreator>(creator);
        if (!effects || !effects->skillEffectPref)
            continue;
        for (auto* stat : effects->skillEffectPref->object->GetComponents<SkillEffectAttribute>())
            if (idx-- == 0)
                return StatText(*stat, skill.valueMultiply);
    }
    return {};
}
}  // namespace

std::string SkillCsvData::GetParamValue(const std::string& param, const AttributeContainer*,
                                        const Skill* skill) const {
    auto whole = [&](double value) { return NumberText(value * skill->valueMultiply, "F0"); };
    if (param == "value0")
        return whole(ValueOf(*skill, 0, 0) * 100);
    if (param == "value1")
        return whole(ValueOf(*skill, 1, 0) * 100);
    if (param == "value0_1n")
        return whole(ValueOf(*skill, 0, 1));
    if (param == "shield0" || param == "shield1") {
        auto* shield =
            EffectOf<SkillEffectShield>(ListedAt(skill->objectCreators, param == "shield1"));
        return whole(shield ? shield->totalAmount * 100 : 0);
    }
    if (param == "aura0")
        return whole(AuraOf(*skill, 0) * 100);
    if (param == "periodic0") {
        auto* periodic = EffectOf<SkillEffectPeriodic>(ListedAt(skill->objectCreators, 0));
        return whole(periodic ? First(periodic->damageRates) * 100 : 0);
    }
    if (param == "channelingCount") {
        auto* casting = skill->GetComponent<SkillStateCasting>();
        return std::to_string(casting ? casting->channelingTime.size() : 0);
    }
    if (param.size() == 5 && param.starts_with("stat") && param[4] >= '0' && param[4] <= '4')
        return StatOf(*skill, size_t(param[4] - '0'));
    return param == "stun" ? LocalizeManager::GetString("기절") : param;
}

std::string SkillCsvData::GetDesc(const AttributeContainer* character, const Skill* skill,
                                  bool includeUpgrade) const {
    auto value = [&](const std::string& param) { return GetParamValue(param, character, skill); };
    std::string text = Format(desc, value(param0), value(param1), value(param2), value(param3),
                              value(param4), value(param5));
    return includeUpgrade ? text + "\n\n" + GetUpgradeDesc(true) : text;
}
