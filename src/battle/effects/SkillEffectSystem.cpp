/*
 * Owns the list of active effects and gives them their turns, and also prepares new ones. Bind
 * starts the effects on a fresh copy, and NewDefaultDamage builds a plain blow that still has to
 * be bound. OnStep walks the list by index while effects add and remove entries, so Add and Erase
 * adjust stepIdx and stepInsertIdx to keep its place. Outside a step, stepIdx is -1. The removal
 * methods end durations first and then discard whatever is still listed.
 */
#include "battle/effects/SkillEffectSystem.h"

#include "battle/effects/SkillEffectDamage.h"
#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CreatedStuff.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectSystem)

void SkillEffectSystem::OnCreated() { instance = this; }

CreatedStuff* SkillEffectSystem::Bind(CreatedStuff& copy, SceneObject& creator, SceneObject& target,
                                      SceneObject* sender, const SkillUseInfo& info) {
    const SectorEntity& unit = *target.GetComponent<SectorEntity>();
    // Init can already act, for example with a first tick, and the copy may be gone afterwards.
    // The Ref lets the check below and the caller notice that.
    Ref<CreatedStuff> bound = &copy;
    bool any = false;
    for (SkillEffect* effect : copy.object->GetComponents<SkillEffect>()) {
        if (effect->IsDestroyed())
            continue;
        if (effect->CanApply(unit)) {
            effect->Init(creator, target, sender, info);
            any = true;
        } else {
            // Only the effect that does not fit is dropped; the whole copy goes when none was
            // started.
            SceneObject::Destroy(*effect);
        }
    }
    if (!any && bound)
        copy.object->Destroy();
    return bound;
}

CreatedStuff* SkillEffectSystem::NewDefaultDamage(const AttributeContainer& caster,
                                                  const AttributeContainer& target,
                                                  float damageRate,
                                                  const std::vector<float>& drainValues) {
    const BattleContext& battle = BattleContext::Get();
    // Staggering needs a target of team 1 with no rank above 0 and a caster of strictly higher
    // level; equal levels are not enough.
    bool staggers = target.teamIdx == 1 && (!target.csvData || int(target.csvData->rank) <= 0) &&
                    caster.Level() > target.Level();
    CreatedStuff& copy = Instantiate(
        staggers ? battle.damageStiffSkillEffectPref : battle.damageSkillEffectPref, target.object);
    auto& damage = *copy.GetComponent<SkillEffectDamage>();
    damage.value = damageRate;
    if (!drainValues.empty()) {
        damage.drainType = SkillEffectDamage::DrainType::DamageRate;
        damage.drainValue = drainValues[0];
    }
    return &copy;
}

void SkillEffectSystem::Add(SkillEffect& effect) {
    if (stepIdx < 0) {
        allSkillEffects.push_back(&effect);
        return;
    }
    // New effects line up right behind the current one in the order they came: at index 3, the
    // first goes to 4 and the second to 5. They get their turn in the same pass.
    ++stepInsertIdx;
    allSkillEffects.insert(allSkillEffects.begin() + stepIdx + stepInsertIdx, &effect);
}

void SkillEffectSystem::Erase(int index) {
    allSkillEffects.erase(allSkillEffects.begin() + index);
    // Keeps the index on the same effect: while 5 is being stepped, erasing 2 moves it to 4.
    // Erasing the current entry leaves the index alone, and it then points to the next one.
    if (index < stepIdx)
        --stepIdx;
    else if (index > stepIdx && index <= stepIdx + stepInsertIdx)
        --stepInsertIdx;
}

void SkillEffectSystem::Discard(int index) {
    SkillEffect& effect = *allSkillEffects[index];
    SceneObject& holder = *effect.object;
    // Taken off the list before anything is destroyed, so the index is used while it still fits.
    Erase(index);
    // An object that holds further effects loses just this one; with its last effect the object
    // goes too.
    if (holder.GetComponents<SkillEffect>().size() > 1)
        SceneObject::Destroy(effect);
    else
        holder.Destroy();
}

void SkillEffectSystem::Remove(SkillEffect& effect) {
    // An effect that is not listed, such as one already discarded, is ignored.
    for (int i = 0; i < Count(); ++i)
        if (allSkillEffects[i] == &effect) {
            Erase(i);
            return;
        }
}

void SkillEffectSystem::OnStep() {
    for (stepIdx = 0; stepIdx < Count();) {
        stepInsertIdx = 0;
        SkillEffect* effect = allSkillEffects[stepIdx];
        if (!effect) {
            Erase(stepIdx);
            continue;
        }
        bool lives = Step(*effect);
        // Its step may have ended it, or everything.
        if (stepIdx >= Count() || allSkillEffects[stepIdx] != effect)
            continue;
        // Only a survivor moves the index on. After Discard the next effect has slid into this
        // place, and advancing would skip it.
        if (lives)
            ++stepIdx;
        else
            Discard(stepIdx);
    }
    // From here on, Add appends to the end again.
    stepIdx = -1;
}

bool SkillEffectSystem::Step(SkillEffect& effect) {
    try {
        return effect.StepBySystem();
    } catch (const std::exception& error) {
        // One that fails must not keep all others from their turn.
        Log::Write(LogLevel::exception, effect.object->Path() + ": " + error.what());
        // Counts as finished, so OnStep discards the failed effect instead of running it again.
        return false;
    }
}

void SkillEffectSystem::RemoveAll() {
    // Works from the front and looks afresh each time, because End may itself remove entries, even
    // the last one.
    while (!allSkillEffects.empty()) {
        if (!allSkillEffects[0]) {
            Erase(0);
            continue;
        }
        // Ended before it is discarded, so that EndDuration can undo its changes and unhook its
        // handlers.
        if (auto* duration = allSkillEffects[0]->GetComponent<SkillEffectDuration>())
            duration->End();
        if (!allSkillEffects.empty() && allSkillEffects[0])
            Discard(0);
    }
}

void SkillEffectSystem::RemoveTargetSkilllEffectsExceptPassives(SceneObject& target) {
    for (const auto& effect : allSkillEffects) {
        if (!effect || effect->target != &target)
            continue;
        auto* duration = effect->GetComponent<SkillEffectDuration>();
        // The loop walks the list directly, so entries must not be added or erased inside it;
        // running out the time avoids discarding here.
        if (duration && !duration->isPassive)
            duration->SetRemainTime(0);
    }
}

template <class Keep>
void SkillEffectSystem::RemoveDurations(Keep keep) {
    for (int i = 0; i < Count();) {
        SkillEffect* effect = allSkillEffects[i];
        auto* duration = effect ? effect->GetComponent<SkillEffectDuration>() : nullptr;
        if (!effect) {
            Erase(i);
        } else if (!duration || keep(*duration)) {
            // The index moves only past effects that stay, as a removal brings the next one to
            // this place.
            ++i;
        } else {
            duration->End();
            // End may already have taken the effect off the list; without this check a neighbour
            // would be discarded in its place.
            if (i < Count() && allSkillEffects[i] == effect)
                Discard(i);
        }
    }
}

void SkillEffectSystem::RemoveTeam0DurationEffectsExceptPassive() {
    // Passives and effects on other teams stay. One that is not passive and has no targetAttr is
    // removed as well.
    RemoveDurations([](const SkillEffectDuration& duration) {
        return duration.skillUseInfo.isPassive ||
               (duration.targetAttr && duration.targetAttr->teamIdx != 0);
    });
}

void SkillEffectSystem::RemoveCreatorTeam1DurationEffects() {
    // Passives are not spared here, and an effect whose creatorAttr is gone is removed too.
    RemoveDurations([](const SkillEffectDuration& duration) {
        return duration.creatorAttr && duration.creatorAttr->teamIdx != 1;
    });
}
