// The numbers in the description of a skill, read from the skill as it fights.

#include <algorithm>
#include <array>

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
    // The order of this list gives value0, value1 and stat0 to stat4 their meaning. With creators
    // A, a shooter and B, where the shooter's projectile has one move with M on its way and R on
    // arrival, the result is A, M, R, B, so index 1 means M and B moves from 2 to 3.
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
        // A shooter without a projectile adds nothing, not even an empty place, so the creators
        // after it move up by one.
        if (shoots->projectilePref)
            for (auto* move : shoots->projectilePref->object->GetComponents<ProjectileMove>()) {
                add(move->moveCreators);
                add(move->arriveCreators);
            }
    }
    return counted;
}

// Unlike CountedCreators this takes the list as it stands: empty entries keep their place and a
// shooter isn't replaced by what its projectile does. The same index can therefore name different
// creators for a shield and for a value. A negative index, cast to size_t, is beyond any size and
// gives null.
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

// The first source that exists wins: the creator's own first damage rate, then the value of its
// damage effect, then its instant effects. The number comes back unscaled, and 0 stands for
// nothing found.
double ValueOf(const SkillEffectCreator* creator, size_t subIdx) {
    if (!creator)
        return 0;
    if (!creator->damageRates.empty())
        return creator->damageRates[0];
    if (auto* damage = EffectOf<SkillEffectDamage>(creator))
        return damage->value;
    if (!creator->skillEffectPref)
        return 0;
    // Only here does subIdx count; the two sources above give the same number for every subIdx.
    auto instants = creator->skillEffectPref->object->GetComponents<SkillEffectCharacterInstant>();
    return subIdx < instants.size() ? instants[subIdx]->value : 0;
}
}  // namespace

double SkillCsvData::GetValue(int paramIdx, int subIdx, double multiply, const Skill* skill) {
    // The index is into the expanded list, and one outside it gives 0 instead of failing.
    Creators creators = CountedCreators(*skill);
    return size_t(paramIdx) < creators.size()
               ? GetSkillEffectValue(subIdx, multiply, creators[size_t(paramIdx)], skill)
               : 0;
}

double SkillCsvData::GetSkillEffectValue(int subIdx, double multiply, ObjectCreator* creator,
                                         const Skill* skill) {
    // A rate of 1.5 with multiply 100 on a skill whose valueMultiply is 1.2 reads as 180.
    return ValueOf(SceneObject::As<SkillEffectCreator>(creator), size_t(subIdx)) * multiply *
           skill->valueMultiply;
}

double SkillCsvData::GetShield(int paramIdx, const Skill* skill) {
    auto* shield = EffectOf<SkillEffectShield>(ListedAt(skill->objectCreators, size_t(paramIdx)));
    // The amount is a fraction shown in percent: 0.3 at a valueMultiply of 1.2 becomes 36.
    return shield ? double(shield->totalAmount * 100) * skill->valueMultiply : 0;
}

double SkillCsvData::GetAura(int paramIdx, const Skill* skill) {
    auto* aura = EffectOf<SkillEffectAura>(ListedAt(skill->objectCreators, size_t(paramIdx)));
    // The strength of an aura lies one level deeper: the listed creator puts the aura on, and the
    // aura's first entry is itself a creator, whose first damage rate is read.
    auto* creator = aura ? ListedAt(aura->auraEffects, 0) : nullptr;
    return creator ? First(creator->damageRates) * 100 * skill->valueMultiply : 0;
}

double SkillCsvData::GetPeriodic(int paramIdx, const Skill* skill) {
    auto* periodic =
        EffectOf<SkillEffectPeriodic>(ListedAt(skill->objectCreators, size_t(paramIdx)));
    return periodic ? First(periodic->damageRates) * 100 * skill->valueMultiply : 0;
}

int SkillCsvData::GetChannelingCount(const Skill* skill) {
    auto* casting = skill->GetComponent<SkillStateCasting>();
    // SkillStateCasting fires the creators once for each entry of channelingTime, so its size is
    // the number of shots, including those that AddShots put in for levels.
    return casting ? int(casting->channelingTime.size()) : 0;
}

std::string SkillCsvData::GetSkillEffectAttribute(const SkillEffectAttribute& stat,
                                                  const Skill* skill) {
    // Only two pairings have a wording: a share of another stat that isn't a buff factor, and a
    // plain value that is one. Any other ends in "error".
    double multiply = skill->valueMultiply;
    using Measure = SkillEffectAttribute::AttiributeValueType;
    std::string name = EquipmentCsvData::GetAttributeTypeStr(stat.attributeType);
    bool isBuffFactor = stat.valueType == ValueType::Multiply1Buff;
    if (stat.attributeValueType == Measure::Stat && !isBuffFactor) {
        // The sign picks the wording and is then taken out of the number: -0.2 at a multiply of
        // 1.5 gives 30 with the text for a decrease.
        bool grows = stat.value > 0;
        return Format(LocalizeManager::GetString(grows ? "내 {0}의 {1}%만큼 {2} 증가"
                                                       : "내 {0}의 {1}%만큼 {2} 감소"),
                      EquipmentCsvData::GetAttributeTypeStr(stat.valueStat),
                      NumberText(stat.value * multiply * (grows ? 100 : -100), "F0"), name);
    }
    if (stat.attributeValueType == Measure::Value && isBuffFactor) {
        // A factor below 1 is scaled through its reciprocal, so a positive one shrinks towards 0
        // but can't pass it. 0.5 at a multiply of 3 gives 1 / (1 + 1 * 3) = 0.25, where plain
        // scaling would give -0.5. Above 1 only the part over 1 grows: 1.5 at a multiply of 1.5
        // gives 1.75.
        double factor = stat.value < 1 ? 1 / (1 + (1 / double(stat.value) - 1) * multiply)
                                       : 1 + (stat.value - 1) * multiply;
        return Format("{0} x{1}", name, NumberText(factor, "F2"));
    }
    return "error";
}

std::string SkillCsvData::GetStat(int paramIdx, const Skill* skill) {
    // Attributes are numbered through all creators, not within one: if the first creator's effect
    // has two and the second's has one, stat2 is the one of the second. paramIdx counts down as
    // they pass.
    for (ObjectCreator* creator : CountedCreators(*skill)) {
        auto* effects = SceneObject::As<SkillEffectCreator>(creator);
        if (!effects || !effects->skillEffectPref)
            continue;
        for (auto* stat : effects->skillEffectPref->object->GetComponents<SkillEffectAttribute>())
            if (paramIdx-- == 0)
                return GetSkillEffectAttribute(*stat, skill);
    }
    return {};
}

std::optional<double> SkillCsvData::GetStrength(const std::string& param, const Skill* skill) {
    // The comparison with the second name doubles as the index, false being 0 and true 1.
    if (param == "value0" || param == "value1")
        return GetValue(param == "value1", 0, 100, skill);
    // This one asks for the second instant effect and isn't turned into a percentage.
    if (param == "value0_1n")
        return GetValue(0, 1, 1, skill);
    if (param == "shield0" || param == "shield1")
        return GetShield(param == "shield1", skill);
    if (param == "aura0")
        return GetAura(0, skill);
    if (param == "periodic0")
        return GetPeriodic(0, skill);
    // No value means that the name isn't a strength at all; a strength the skill lacks comes back
    // as 0.
    return std::nullopt;
}

std::string SkillCsvData::GetParamValue(const std::string& param, const AttributeContainer*,
                                        const Skill* skill) const {
    auto whole = [](double value) { return NumberText(value, "F0"); };
    // An optional that holds 0 still counts as filled, so a missing strength prints "0" and not
    // its name.
    if (auto strength = GetStrength(param, skill))
        return whole(*strength);
    if (param == "channelingCount")
        return whole(GetChannelingCount(skill));
    // The exact length keeps longer names such as "stat10" from being read as stat1.
    if (param.size() == 5 && param.starts_with("stat") && param[4] >= '0' && param[4] <= '4')
        return GetStat(param[4] - '0', skill);
    // A name that nothing above knows goes into the text as it is.
    return param == "stun" ? LocalizeManager::GetString("기절") : param;
}

std::string SkillCsvData::GetDesc(const AttributeContainer* character, const Skill* skill,
                                  bool includeUpgrade) const {
    auto value = [&](const std::string& param) { return GetParamValue(param, character, skill); };
    std::string text = Format(desc, value(param0), value(param1), value(param2), value(param3),
                              value(param4), value(param5));
    return includeUpgrade ? text + "\n\n" + GetUpgradeDesc(true) : text;
}

std::string SkillCsvData::GetGainDesc(const Skill& skill) const {
    using enum Skill::RandomUpgradeType;
    const std::array names{&upgrade1, &upgrade2, &upgrade3};
    std::string text;
    // A skill that has no level yet has no gains to show.
    if (skill.randomLevel < 1)
        return text;
    // Names and upgrade types belong together by position, and the shorter of the two lists sets
    // the end.
    for (size_t i = 0; i < std::min(names.size(), skill.randomUpgradeTypes.size()); ++i) {
        auto upgrade = skill.randomUpgradeTypes[i];
        // What is shown is the gain of the next level, so a skill at level 5 already shows the
        // larger one of the last level.
        auto [factor, more] = Skill::GainAt(upgrade, skill.randomLevel + 1);
        bool isStrength = upgrade == valueMultiply || upgrade == valueMultiply2;
        auto strength = isStrength ? GetStrength(param0, &skill) : std::nullopt;
        // The strength already contains the present valueMultiply, so the factor of the next level
        // alone leads to the new one: 120 with 1.2 shows "120% → 144%". If param0 names no
        // strength, the gain is shown as an added count or else as a percentage, 1.2 as "+20%".
        std::string gain = strength ? Format("{0}% → {1}%", NumberText(*strength, "F0"),
                                             NumberText(*strength * double(factor), "F0"))
                           : more   ? Format("+{0}", more)
                                    : Format("+{0}%", NumberText(double(factor - 1) * 100, "F0"));
        text += (text.empty() ? "" : "\n") + LocalizeManager::GetString(*names[i]) + " " + gain;
    }
    return text;
}
