/*
 * Waits on its target and, when CreateByEvent is called, fires its creators if the cooldown, the
 * remaining count and the caster's requirements allow it. StartDuration fills the counters,
 * StepBySystem runs the cooldown down, and the last permitted creation ends the effect.
 */
#include "battle/effects/SkillEffectEvent.h"

#include <algorithm>

#include "battle/effects/SkillEffectCreator.h"
#include "battle/skills/SectorEntity.h"
#include "engine/loop/Clock.h"
#include "engine/text/Format.h"

REGISTER_COMPONENT(SkillEffectEvent)

bool SkillEffectEvent::StartDuration() {
    if (!SkillEffectDuration::StartDuration())
        return false;
    remainInnerCoolTime = 0;
    remainCount = count;
    return true;
}

bool SkillEffectEvent::StepBySystem() {
    if (!SkillEffectDuration::StepBySystem())
        return false;
    // Clamped to exactly 0, which IsReady compares against.
    if (remainInnerCoolTime > 0)
        remainInnerCoolTime = std::max(0.0f, remainInnerCoolTime - float(Clock::Step));
    return true;
}

void SkillEffectEvent::EndDuration() {
    if (!IsRunning())
        return;
    remainInnerCoolTime = 0;
    remainCount = 0;
    SkillEffectDuration::EndDuration();
}

bool SkillEffectEvent::IsReady() const {
    return remainInnerCoolTime == 0 && (count == 0 || remainCount > 0);
}

void SkillEffectEvent::CreateByEvent(SceneObject& newCreator, SceneObject* newTarget,
                                     SceneObject* newSender, Vec3 position,
                                     EntityList* exceptTargets, const CreateInfo& createInfo) {
    if (!IsReady() || !creator)
        return;
    const SectorEntity& caster = *creator->GetComponent<SectorEntity>();
    // The caster stands on both sides of the check; one failed requirement stops the creation and
    // uses up neither count nor cooldown.
    for (const RequireChecker& checker : requireCheckers)
        if (!checker.Check(caster, caster))
            return;
    // Counted first: what is created now may raise the same event again.
    remainInnerCoolTime = innerCoolTime;
    // With a count of 0 the decrement is never reached. The result is kept in a local because
    // nested events could change remainCount before End is due.
    bool wasLast = count >= 1 && --remainCount == 0;
    SkillUseInfo info = createInfo;
    info.valueRate = CreatedValueRate();
    info.isPassive = false;
    objectCreators.Create(newCreator, newTarget, newSender, position, exceptTargets, info);
    if (wasLast)
        End();
}

std::string SkillEffectEvent::DescribeCreateRate(int rank) const {
    const auto& creators = objectCreators.creators;
    auto* first = creators.empty() ? nullptr : SceneObject::As<SkillEffectCreator>(creators[0]);
    if (!first || description.find("{0}") == std::string::npos)
        return description;
    const auto& rates = first->createRates;
    // A rank outside the list takes the nearest entry: with rates 0.1, 0.2 and 0.3, rank 5 gives
    // 0.3, shown as 30.
    float rate =
        rates.empty() ? first->createRate : rates[std::clamp(rank, 0, int(rates.size()) - 1)];
    return Format(description, GetDescStr(rate * 100));
}
