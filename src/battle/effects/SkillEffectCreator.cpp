/*
 * Decides whether an effect reaches a target, and makes it. Create rolls the chance, picks the use
 * info, lets CheckHit refuse the hit and raise its events, renews a stack that already runs, and
 * finally instantiates the prefab and binds it. Without a prefab the result is a default damage
 * effect. The order matters: a failed roll raises no events, and a refused hit neither renews a
 * stack nor makes an object.
 */
#include "battle/effects/SkillEffectCreator.h"

#include <algorithm>

#include "battle/effects/SkillEffectDuration.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/SkillUseInfo.h"
#include "battle/units/SkillUser.h"
#include "engine/base/Random.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectCreator)

float SkillEffectCreator::GetCreateRate(const SkillUseInfo& info) const {
    if (createRates.empty())
        return createRate;
    // An index past the list takes its last rate: index 5 of three rates reads the third.
    return createRates[std::clamp(info.createIdx, 0, int(createRates.size()) - 1)];
}

// Returns null when the roll fails, the hit is refused or nothing could be made. The target is a
// pointer but must be set, for it is dereferenced once the roll has succeeded.
CreatedStuff* SkillEffectCreator::Create(SceneObject& creator, SceneObject* target,
                                         SceneObject* sender, Vec3 targetPosition,
                                         SkillUseInfo& useInfo) {
    useInfo.additionalCriticalRate = addtionalCritical;
    // A rate of 0.3 lets a draw of 0.29 through and stops 0.3. From 1 upwards no number is drawn,
    // so the sequence of the rules' random numbers does not move on.
    if (float rate = GetCreateRate(useInfo); rate < 1 && Random::rules.Value() >= rate)
        return nullptr;
    SkillUseInfo ownInfo;
    // With overrideInfo the creator's own flags go into a copy and the caller's info keeps its
    // own. Otherwise both are the same object, and what is written further on reaches the caller.
    if (overrideInfo) {
        ownInfo = useInfo;
        ownInfo.skillName = Name();
        ownInfo.isHarmful = isHarmful;
        ownInfo.canReflex = canReflex;
        ownInfo.canParry = canParry;
        ownInfo.canDodge = canDodge;
        ownInfo.canSplash = canSplash;
        ownInfo.canEvent = canEvent;
    }
    SkillUseInfo& info = overrideInfo ? ownInfo : useInfo;
    // Periodic uses skip the whole check, so neither invincibility nor the hit events apply to
    // them here.
    if (!info.isPeriodic && !CheckHit(creator, *target, info))
        return nullptr;

    CreatedStuff* pref = GetSkillEffectPref();
    // Looks for the running effect before the new object is put below the target, so that the two
    // cannot be confused.
    bool isRefresh =
        pref && pref->GetComponent<SkillEffectDuration>() && RefreshRunning(*target, *pref, info);
    CreatedStuff* stuff = CreateSkillEffect(creator, *target, pref);
    if (!stuff)
        return nullptr;
    // The stack lives on in the one that was refreshed; only what acts at once is needed again.
    if (isRefresh)
        for (SkillEffectDuration* duration : stuff->object->GetComponents<SkillEffectDuration>())
            SceneObject::Destroy(*duration);
    return SkillEffectSystem::Bind(*stuff, creator, *target, sender, info);
}

bool SkillEffectCreator::RefreshRunning(const SceneObject& target, const CreatedStuff& pref,
                                        SkillUseInfo& info) {
    SceneObject* running = SkillEffectDuration::FindRunning(target, *pref.object);
    if (!running) {
        // Nothing runs yet, so this use begins a stack of one.
        info.duplicateCount = 1;
        return false;
    }
    bool any = false;
    for (SkillEffectDuration* duration : running->GetComponents<SkillEffectDuration>()) {
        if (duration->isFinished)
            continue;
        duration->ResetRemainTime();
        // Has to be read before the count is set to 0 below, which would lose the size of the
        // stack.
        int count = duration->duplicateCount + 1;
        // The skill may have grown since: what still stands at the old strength is taken back
        // first.
        if (double& strength = duration->skillUseInfo.valueRate; strength != info.valueRate) {
            duration->SetDuplicateCount(0);
            strength = info.valueRate;
        }
        // With a limit of 3, a stack of 3 would become 4 and is held at 3, so only its time is
        // renewed.
        duration->SetDuplicateCount(count < 1 ? 1 : std::min(count, duplicateDuration));
        any = true;
    }
    return any;
}

bool SkillEffectCreator::CheckHit(SceneObject& creator, SceneObject& target, SkillUseInfo& info) {
    // One that has served a passive use stays silent from then on.
    canEvent = canEvent && !info.isPassive;
    auto* attr = target.GetComponent<AttributeContainer>();
    // Invincibility stops harmful uses before any event is raised; useful ones pass.
    if (info.isHarmful && attr->GetStatValue(AttributeType::invincible) > 0)
        return false;
    SkillUser* caster = creator.GetComponent<SkillUser>();
    SkillUser* struck = attr->skillUser;
    if (!canEvent || !caster || !struck)
        return true;
    // Tells the caster first and then the one struck, each with its own unit in front. Both get
    // the same info by reference, so what the first changes, the second sees.
    auto raise = [&](SkillUser::RaiseUse given, SkillUser::RaiseUse received) {
        (caster->*given)(&creator, &target, info);
        (struck->*received)(&target, &creator, info);
    };
    // The attempt is announced before the hit, so that its listeners can act ahead of those that
    // answer the hit itself.
    if (info.isHarmful)
        raise(&SkillUser::EventTryHarmfulSkill, &SkillUser::EventTryHarmfuledSkill);
    if (info.isPeriodic)
        return true;
    if (info.isHarmful)
        raise(&SkillUser::EventHarmfulHitSkill, &SkillUser::EventHarmfulHittedSkill);
    else
        raise(&SkillUser::EventUsefulHitSkill, &SkillUser::EventUsefulHittedSkill);
    raise(&SkillUser::EventHitSkill, &SkillUser::EventHittedSkill);
    return true;
}

CreatedStuff* SkillEffectCreator::CreateSkillEffect(SceneObject& creator, SceneObject& target,
                                                    CreatedStuff* pref) {
    if (pref)
        return &Instantiate(Ref<CreatedStuff>(pref), &target);
    // Only the first damage rate is used, and 1 stands in for an empty list.
    return SkillEffectSystem::NewDefaultDamage(
        *creator.GetComponent<AttributeContainer>(), *target.GetComponent<AttributeContainer>(),
        damageRates.empty() ? 1 : damageRates[0], drainValues);
}

// Puts a second creator on the same object, with the settings of this one but its own prefab and
// chance.
SkillEffectCreator& SkillEffectCreator::CopyWith(CreatedStuff& pref, float rate) const {
    auto& copy = static_cast<SkillEffectCreator&>(object->AddComponent(ClassType()));
    CloneMap::Begin();
    ClassType().copyFields(copy, *this);
    copy.createRate = rate;
    // GetCreateRate prefers the list to the single rate, so a copied list would override the rate
    // just set.
    copy.createRates.clear();
    copy.skillEffectPref = &pref;
    copy.damageRates.clear();
    copy.effectCreators.clear();
    return copy;
}
