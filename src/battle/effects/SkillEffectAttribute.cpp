/*
 * Changes one stat of the target when the duration starts and takes the change back when it ends.
 * StartEffects computes the amount from the value, the strength of the use, the stack and perhaps
 * another stat, and keeps it in applyedValue. EndEffects undoes that stored number, so it does not
 * matter if the inputs have changed meanwhile. A new stack count on a started effect runs the two
 * in turn.
 */
#include "battle/effects/SkillEffectAttribute.h"

#include <algorithm>
#include <cmath>

#include "battle/units/BattleContext.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectAttribute)

bool SkillEffectAttribute::StartDuration() {
    if (!SkillEffectDuration::StartDuration())
        return false;
    StartEffects();
    return true;
}

void SkillEffectAttribute::EndDuration() {
    if (!IsRunning())
        return;
    // The stat is restored while the duration still counts as running; a second call stops at the
    // check above.
    EndEffects();
    SkillEffectDuration::EndDuration();
}

void SkillEffectAttribute::SetDuplicateCount(int count) {
    if (count == duplicateCount)
        return;
    // The old amount must go before the count changes and the new one is computed, or both would
    // stay on the stat.
    if (isStarted)
        EndEffects();
    duplicateCount = count;
    if (isStarted)
        StartEffects();
}

bool SkillEffectAttribute::IsFactor() const {
    return valueType == ValueType::Multiply1Fix || valueType == ValueType::Multiply1Buff ||
           valueType == ValueType::Multiply1Level;
}

// At rate 1, an added value of 5 in a stack of 3 gives 15, or 125 when stacks multiply. A factor
// of 1.2 gives 1.6, or 1.728 when they multiply. A factor below 1 is stacked as a power either
// way: 0.8 twice gives 0.64, and at rate 2 about 0.47.
double SkillEffectAttribute::Amount() const {
    double base = value;
    if (!values.empty())
        base = values[std::clamp(skillUseInfo.createIdx, 0, int(values.size()) - 1)];
    double rate = skillUseInfo.valueRate, stack = duplicateCount;
    bool isPower = duplicateType == DuplicateType::Multiply;
    if (!IsFactor())
        return rate * (isPower ? std::pow(base, stack) : base * stack);
    // A reduction grows towards nothing and never past it.
    if (base < 1)
        return 1 / (1 + (1 / std::pow(base, stack) - 1) * rate);
    return 1 + rate * (isPower ? std::pow(base, stack) - 1 : (base - 1) * stack);
}

double SkillEffectAttribute::GetStatValue(AttributeType attribute,
                                          const AttributeContainer* container) {
    return container ? container->GetStatValue(attribute) : 0;
}

double SkillEffectAttribute::ReferenceStat() const {
    double ofCreator = GetStatValue(valueStat, creatorAttr);
    if (statTargetType == StatTargetType::Creator)
        return ofCreator;
    if (statTargetType == StatTargetType::Target)
        return GetStatValue(valueStat, targetAttr);
    // Empty places in the team are skipped, and without any hero the creator's stat serves.
    // Otherwise it is the team's mean, or the middle between the creator and the best hero: 100
    // and 300 give 200.
    double most = -999999, sum = 0;
    int heroes = 0;
    for (const auto& hero : BattleContext::Get().battleCharacters[0]) {
        if (!hero)
            continue;
        double own = GetStatValue(valueStat, hero);
        most = std::max(most, own);
        sum += own;
        ++heroes;
    }
    if (heroes == 0)
        return ofCreator;
    return statTargetType == StatTargetType::TeamAverage ? sum / heroes : (ofCreator + most) * 0.5;
}

void SkillEffectAttribute::StartEffects() {
    // The other stat is read only at this moment; its later changes count when the effects are
    // next started.
    applyedValue = Amount();
    if (attributeValueType == AttiributeValueType::Stat)
        applyedValue *= ReferenceStat();
    if (IsFactor())
        targetAttr->MultiplyStatValue(valueType, attributeType, applyedValue);
    else
        targetAttr->AddStatValue(valueType, attributeType, applyedValue);
}

void SkillEffectAttribute::EndEffects() {
    // Taken back once, even if that ends the effect a second time.
    double amount = std::exchange(applyedValue, IsFactor() ? 1 : 0);
    if (!targetAttr)
        return;
    if (IsFactor())
        targetAttr->DivideStatValue(valueType, attributeType, amount);
    else
        targetAttr->SubtractStatValue(valueType, attributeType, amount);
}

float SkillEffectAttribute::DescValue(int rank) const {
    // A rank beyond the list reads its nearest end: rank 7 of three values shows the third.
    float amount = values.empty() ? value : values[std::clamp(rank, 0, int(values.size()) - 1)];
    return amount * valueDescMultiply;
}

std::vector<std::string> SkillEffectAttribute::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    if (durationUpgrade != UpgradeType::none)
        figures = SkillEffectDuration::GetFormatedDesc(level);
    figures.push_back(ColoredDesc(DescValue(level)));
    return figures;
}

std::string SkillEffectAttribute::GetDescription(int rank) const {
    return Format(description, GetDescStr(DescValue(rank)));
}
