#pragma once

#include <array>
#include <optional>
#include <vector>

#include "battle/units/ActionBehaviour.h"
#include "battle/units/ForcerType.h"
#include "engine/base/Event.h"

class Mover;
class SkillEffectForcer;
class SkillEffectImmune;
class SkillUser;

// Keeps count of the controls and immunities on a unit: a kind of control begins with its first
// effect and ends with its last.
class Forcer : public ActionBehaviour {
    COMPONENT(Forcer, ActionBehaviour)

    std::array<std::vector<Ref<SkillEffectForcer>>, forcerTypeCount> applyTypes;
    std::array<std::vector<Ref<SkillEffectImmune>>, forcerTypeCount> immuneTypes;
    Event<Forcer&> eventStartKnockBack, eventEndKnockBack, eventStartStun, eventEndStun,
        eventStartStiff, eventEndStiff, eventStartFreeze, eventEndFreeze;
    Ref<SkillUser> skillUser;
    Ref<Mover> mover;
    float forceMagnitude = 0;  // of the pull
    Vec3 force;

    // False when an immunity refuses it.
    bool AddForce(ForcerType type, SkillEffectForcer& effect, Vec3 addedForce);
    // Only for effects that were added; others change nothing.
    void RemoveForce(ForcerType type, SkillEffectForcer& effect);
    // The source may be none: an immunity that comes with the unit itself.
    void AddImmune(ForcerType type, SkillEffectImmune* effect);
    void RemoveImmune(ForcerType type, SkillEffectImmune* effect);
    bool IsAppliedForce(ForcerType type) const { return !applyTypes[int(type)].empty(); }
    bool IsAppliedCantMoveForce() const;
    void StartForce(ForcerType type);
    void EndForce(ForcerType type);

    void OnCreated() override;
    void OnStep() override;

private:
    void SwitchSkillsOff();
    void Halt();
    void WakeSkills();
    bool IsAnyApplied(std::initializer_list<ForcerType> types) const;

    std::optional<ForcerType> ending;  // no longer holds the unit, though still in its list
};
