/*
 * Carries out a single action on the target in its first step and then ends. ApplyInstantEffect
 * first raises the values to the skill's level, then branches on the type, and last tells its
 * listeners. Only healing uses applyType, to choose what the amount is measured on; the other
 * types read the values directly.
 */
#include "battle/effects/SkillEffectCharacterInstant.h"

#include <algorithm>

#include "battle/skills/SectorEntity.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "core/math/RandomMT.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectCharacterInstant)

bool SkillEffectCharacterInstant::CanApply(const SectorEntity& unit) const {
    // Resurrect takes only the dead, and every other type only the living.
    return unit.life->IsDead() == (type == Type::Resurrect);
}

bool SkillEffectCharacterInstant::StepBySystem() {
    ApplyInstantEffect();
    return false;
}

void SkillEffectCharacterInstant::UpgradeValues() {
    int level = skillUseInfo.applyedSkillLevel;
    // Writes the grown values back into the fields, so it may run only once for each effect: 2 at
    // a multiplier of 1.5 becomes 3, and a second call would make it 4.5.
    value *= float(UpgradeMultiplier(valueUpgrade, level));
    valueSecond *= float(UpgradeMultiplier(valueSecondUpgrade, level));
}

double SkillEffectCharacterInstant::HealBase() const {
    double first = skillUseInfo.valueRate * value, second = skillUseInfo.valueRate * valueSecond;
    // An attack below zero counts as zero, so that it cannot turn a heal negative.
    double attack = std::max(0.0, creatorAttr->GetStatValue(AttributeType::magicalAttack));
    const Life& life = *targetAttr->life;
    switch (applyType) {
        case InstantApplyType::AttackRate:
            return first * attack;
        case InstantApplyType::LifeRate:
            return first * life.maxLife;
        case InstantApplyType::LifeRateByMissingLife:
            // Heals more the worse the target is off: at 400 of 1000 life, a value of 0.5 and rate
            // 1 give 300.
            return first * (life.maxLife - life.life);
        case InstantApplyType::CreatorLifeRate:
            return first * creatorAttr->life->maxLife;
        case InstantApplyType::AttackAndCreatorLifeRate:
            // Here the first value weighs the attack and the second the creator's life: 2 and 0.1
            // with 100 attack and 1000 life give 300.
            return second * creatorAttr->life->maxLife + first * attack;
        case InstantApplyType::DamagedValue:
            return 0;
    }
    return 0;
}

void SkillEffectCharacterInstant::Heal() {
    double heal = HealBase();
    // The result is kept in the use info, which ApplyHeal receives below. The comparison is
    // strict, so a rate of 0 cannot win the roll.
    skillUseInfo.isCritical =
        creatorAttr->GetRate(AttributeType::criticalRatePoint) > RandomMT::Range(0.0f, 1.0f);
    if (skillUseInfo.isCritical)
        heal *= creatorAttr->GetRate(AttributeType::criticalValue);
    heal *=
        targetAttr->GetRate(AttributeType::healUp) * creatorAttr->GetRate(AttributeType::healBonus);
    targetAttr->life->ApplyHeal(*creator, heal, skillUseInfo);
}

void SkillEffectCharacterInstant::ApplyInstantEffect() {
    UpgradeValues();
    // Must follow UpgradeValues, or the growth of the skill would be missing.
    double first = skillUseInfo.valueRate * value;
    Life& life = *targetAttr->life;
    switch (type) {
        case Type::Heal:
            Heal();
            break;
        case Type::Resurrect:
            life.Resurrect(*creator, first * life.maxLife);
            break;
        case Type::CureDebuff:
            // The fraction is cut off, not rounded: 2.9 is passed on as 2.
            life.CureDebuff(int(first));
            break;
        case Type::RemoveBuff:
            life.RemoveBuff(int(first));
            break;
        case Type::ResetCool:
            // Reads the second value, unlike AddCool, which takes the first.
            targetAttr->skillUser->ResetCool(float(skillUseInfo.valueRate * valueSecond));
            break;
        case Type::AddCool:
            targetAttr->skillUser->AddCool(float(first));
            break;
        case Type::AddLevel:
            targetAttr->AddLevel(int(first));
            break;
    }
    eventApplyInstantEffect(*this);
}

std::vector<std::string> SkillEffectCharacterInstant::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    // The display factor turns shares into percent: 0.25 times 100 shows as 25 before growth.
    AddGrown(figures, value * valueDescMultiply, valueUpgrade, level);
    if (valueSecond != 0)
        AddGrown(figures, valueSecond * valueSecondDescMultiply, valueSecondUpgrade, level);
    return figures;
}
