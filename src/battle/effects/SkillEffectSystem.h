#pragma once

#include <vector>

#include "battle/effects/SkillEffect.h"

class CreatedStuff;

// Steps every effect of the battle, in the order of one list. What an effect creates in its step
// stands right behind it and still takes its turn in the same pass.
class SkillEffectSystem : public Component {
    COMPONENT(SkillEffectSystem, Component)

    inline static Ref<SkillEffectSystem> instance;

    // A copy of the template with every effect that applies to the target bound to it; null when
    // none does.
    static CreatedStuff* Bind(CreatedStuff& copy, SceneObject& creator, SceneObject& target,
                              SceneObject* sender, const SkillUseInfo& info);
    // The stage's plain blow. Monsters that stand below the caster stagger under it.
    static CreatedStuff* NewDefaultDamage(const AttributeContainer& caster,
                                          const AttributeContainer& target, float damageRate,
                                          const std::vector<float>& drainValues);

    void Add(SkillEffect& effect);
    void Remove(SkillEffect& effect);
    void RemoveAll();
    // Lets what lasts on a dead unit run out, except what is part of the unit.
    void RemoveTargetSkilllEffectsExceptPassives(SceneObject& target);
    int Count() const { return int(allSkillEffects.size()); }

    void OnCreated() override;
    void OnStep() override;

    // --- no caller in the game yet
    void RemoveTeam0DurationEffectsExceptPassive();
    void RemoveCreatorTeam1DurationEffects();

private:
    // Those that are destroyed meanwhile are taken out in their turn.
    std::vector<Ref<SkillEffect>> allSkillEffects;
    int stepIdx = -1;       // the effect that is stepped now
    int stepInsertIdx = 0;  // how far behind it the next new one goes

    static bool Step(SkillEffect& effect);
    void Erase(int index);
    // Takes the effect out of the list and the world, its object too once nothing is left on it.
    void Discard(int index);
    template <class Keep>
    void RemoveDurations(Keep keep);
};
