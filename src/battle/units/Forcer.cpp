/*
 * Turns effects that come and go into controls that start and stop. AddForce and RemoveForce keep
 * a list per kind; the first entry calls StartForce and the last one EndForce, which switch the
 * skills and the mover and tell listeners. The kinds share one force vector, which is handed to
 * the mover and cleared when a pull or knock back ends. While a pull lasts, OnStep aims that force
 * at the puller again.
 */
#include "battle/units/Forcer.h"

#include <algorithm>

#include "battle/effects/SkillEffectForcer.h"
#include "battle/effects/SkillEffectImmune.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"

REGISTER_COMPONENT(Forcer)

namespace {
constexpr float pullEnd = 4.5f;  // a pulled unit is let go this near to the puller

template <class T>
void EraseFirst(std::vector<Ref<T>>& list, T* wanted) {
    auto found = std::find(list.begin(), list.end(), wanted);
    if (found != list.end())
        list.erase(found);
}
}  // namespace

void Forcer::OnCreated() {
    skillUser = GetComponent<SkillUser>();
    mover = GetComponent<Mover>();
}

// Leaves out the kind that is just ending, since its last effect is still in the list while
// EndForce runs.
bool Forcer::IsAnyApplied(std::initializer_list<ForcerType> types) const {
    return std::any_of(types.begin(), types.end(),
                       [&](auto type) { return type != ending && IsAppliedForce(type); });
}

bool Forcer::IsAppliedCantMoveForce() const {
    using enum ForcerType;
    return IsAnyApplied({KnockBack, Provocation, Push, Pull, Fear, Freeze, Sleep, Stun, Stiff});
}

bool Forcer::AddForce(ForcerType type, SkillEffectForcer& effect, Vec3 addedForce) {
    if (!immuneTypes[int(type)].empty())
        return false;
    // The force must be summed up before StartForce, which passes it on to the mover.
    force += addedForce;
    applyTypes[int(type)].push_back(&effect);
    if (applyTypes[int(type)].size() == 1)
        StartForce(type);
    return true;
}

void Forcer::RemoveForce(ForcerType type, SkillEffectForcer& effect) {
    auto& effects = applyTypes[int(type)];
    if (std::find(effects.begin(), effects.end(), &effect) == effects.end())
        return;
    // The control ends while its last effect still names who did it.
    if (effects.size() == 1) {
        // Without this mark a stun waiting behind a knock back would not start: EndForce calls
        // StartForce(Stun), which would still find the knock back in its list and give up.
        ending = type;
        EndForce(type);
        ending.reset();
    }
    // Searches the list again, because the handlers called by EndForce may have changed it.
    EraseFirst(effects, &effect);
}

void Forcer::AddImmune(ForcerType type, SkillEffectImmune* effect) {
    immuneTypes[int(type)].push_back(effect);
    auto& effects = applyTypes[int(type)];
    if (immuneTypes[int(type)].size() == 1 && effects.size() == 1)
        effects[0]->End();
}

// Takes out one entry only, so an immunity added twice must be removed twice. None as the source
// removes one entry without a source.
void Forcer::RemoveImmune(ForcerType type, SkillEffectImmune* effect) {
    EraseFirst(immuneTypes[int(type)], effect);
}

// Leaves the mover running, unlike Halt, because a pull or knock back works through it.
void Forcer::SwitchSkillsOff() {
    skillUser->enabled = false;
    skillUser->CancelSkillByForcer();
}

void Forcer::Halt() {
    skillUser->enabled = false;
    mover->enabled = false;
    skillUser->CancelSkillByForcer();
}

// A control can also end because its unit died, and the dead must not get their skills back. This
// does not touch mover->enabled, which Halt switched off.
void Forcer::WakeSkills() {
    if (!GetComponent<Life>()->IsDead())
        skillUser->enabled = true;
}

void Forcer::StartForce(ForcerType type) {
    using enum ForcerType;
    switch (type) {
        case Pull:
            // Remembers the strength, because OnStep replaces the direction of the force but has
            // to keep its length.
            forceMagnitude = force.Length();
            mover->SetForceWithRotation(force, Quat::Look(force));
            SwitchSkillsOff();
            eventStartKnockBack(*this);
            break;
        case KnockBack:
            SwitchSkillsOff();
            mover->SetForceWithRotation(force, Quat::Look(force));
            eventStartKnockBack(*this);
            break;
        case Stun:
            // The stun stays in its list without effect for now; when the pull or knock back ends,
            // EndForce starts it.
            if (IsAnyApplied({KnockBack, Pull, Freeze}))
                break;
            Halt();
            eventStartStun(*this);
            break;
        case Stiff:
            if (IsAnyApplied({Freeze, Stun, KnockBack, Pull}))
                break;
            Halt();
            eventStartStiff(*this);
            break;
        case Provocation:
            skillUser->AddProvocateur(applyTypes[int(type)][0]->creator);
            break;
        case Silence:
            skillUser->CancelCurrentSpecialSkill();
            skillUser->isSilenced = true;
            skillUser->CancelSkillByForcer();
            break;
        default:
            break;
    }
}

void Forcer::EndForce(ForcerType type) {
    using enum ForcerType;
    switch (type) {
        case Pull:
        case KnockBack:
            if (type == Pull)
                forceMagnitude = 0;
            force = {};
            mover->ResetForce();
            eventEndKnockBack(*this);
            // A stun that waited behind the blow takes over.
            if (IsAppliedForce(Freeze))
                StartForce(Freeze);
            else if (IsAppliedForce(Stun))
                StartForce(Stun);
            else
                WakeSkills();
            break;
        case Stun:
            if (IsAnyApplied({KnockBack, Pull, Freeze}))
                break;
            WakeSkills();
            eventEndStun(*this);
            break;
        case Stiff:
            if (IsAnyApplied({Stun, Freeze, KnockBack, Pull}))
                break;
            WakeSkills();
            eventEndStiff(*this);
            break;
        case Provocation:
            // Reads the creator from the first entry, so RemoveForce may take the effect out of
            // the list only afterwards.
            skillUser->RemoveProvocateur(applyTypes[int(type)][0]->creator);
            break;
        case Silence:
            skillUser->isSilenced = false;
            break;
        default:
            break;
    }
}

void Forcer::OnStep() {
    auto& pulls = applyTypes[int(ForcerType::Pull)];
    if (pulls.empty())
        return;
    SceneObject* puller = pulls[0]->creator;
    // A puller that is gone gives a zero way, which counts as near and ends the pull. This also
    // keeps Normalized from ever getting a zero vector.
    Vec3 way = puller ? puller->Position() - Position() : Vec3{};
    if (way.SquaredLength() < pullEnd * pullEnd) {
        pulls[0]->End();
        return;
    }
    // Only the direction is new: a pull that began with length 12 stays at 12 from any distance.
    force = way.Normalized() * forceMagnitude;
    mover->SetForceWithRotation(force, Quat::Look(force));
}
