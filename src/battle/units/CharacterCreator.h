#pragma once

#include "battle/units/ObjectCreator.h"

class AttributeContainer;
class SkillEffectUpgradeCharacterCreator;
class VnObjectPool;

// Summons a fighter beside the caster: a pet of its own kind, or a second self.
class CharacterCreator : public ObjectCreator {
    COMPONENT(CharacterCreator, ObjectCreator, angle, distance, lifeTime, characterPref,
              upgradeEffect)

    float angle = 0;  // from where the caster looks
    float distance = 1.5f;
    float lifeTime = 0;
    Ref<CreatedStuff> characterPref;                        // none: a clone of the caster
    Ref<SkillEffectUpgradeCharacterCreator> upgradeEffect;  // tells how the summon grows

    CreatedStuff* Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                         Vec3 targetPosition, SkillUseInfo& info) override;

    static inline std::vector<Ref<SceneObject>> createdCharacters;

    static VnObjectPool* CreatePetPool(SceneObject& pref);
    static void RemoveAll();
    static void ClearPetPools();
    static void DestroyPetPools();

    // --- no caller in the game yet
    static void SetOffTeam1();
    static void EnableSkillUser();
    static void FollowSummoner();

private:
    SceneObject* TakeUnit(const AttributeContainer& caster, Vec3 position) const;
};
