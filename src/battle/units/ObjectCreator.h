#pragma once

#include <vector>

#include "battle/units/CreatedStuff.h"
#include "battle/units/EffectCreator.h"

class SectorEntity;
struct SkillUseInfo;

// Turns one firing of a skill into things in the world: finds its targets, shows its effects once
// and makes one thing for each target. What it makes may carry creators of its own.
class ObjectCreator : public Component {
    COMPONENT(ObjectCreator, Component, effectCreators, audioCreators)

    std::vector<EffectCreator> effectCreators;
    std::vector<std::string> audioCreators;  // sounds
    std::vector<Ref<ObjectCreator>> createdStuffCreators;
    std::vector<Ref<CreatedStuff>> createdStuffs;
    Event<CreatedStuff&> eventCreateStuff, eventOnDisableCreatedStuff;
    Event<ObjectCreator&> eventOnDisableCreator;
    std::vector<Ref<SectorEntity>> targetList;
    // Effects that end with what was made. A copy that others use by now is no longer ours.
    struct LinkedEffect {
        Ref<Effect> effect;
        int use;
        bool IsOurs() const {
            return effect && effect->uses == use && effect->object->ActiveSelf();
        }
    };
    std::vector<LinkedEffect> linkedEffects;

    // `creator` is the caster, `sender` whoever passes the use on. `exceptTargets` are skipped, and
    // those who are served join them. `createCount` is 0 for the first firing of a use.
    void Create(SceneObject& creator, SceneObject* target, SceneObject* sender, Vec3 targetPosition,
                std::vector<Ref<SectorEntity>>* exceptTargets, SkillUseInfo& info, int createCount);

    virtual void SetTargetList(SceneObject& creator, SceneObject* target, SceneObject* sender,
                               Vec3 targetPosition, bool isMeleeSearch);
    // For one target; null when nothing was made.
    virtual CreatedStuff* Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                                 Vec3 targetPosition, SkillUseInfo& info) {
        return nullptr;
    }
    virtual CreatedStuff* CreateForEmptyTarget(SceneObject& creator, SceneObject* sender,
                                               Vec3 targetPosition, SkillUseInfo& info) {
        return nullptr;
    }

    void CreateAfterEffects(int index, CreatedStuff* stuff, SceneObject& creator,
                            SceneObject* target, SceneObject* calcTarget, Vec3 targetPosition,
                            SkillUseInfo& info);
    // A copy of the entry's effect at that place; null without a template.
    static Effect* SpawnEffect(const EffectCreator& entry, Vec3 position,
                               const EffectCreator::Turn& turn);
    static Vec3 GetEffectBodyPos(const EffectCreator& entry, const SceneObject& body);
    void PlayAudio() const;
    void OnCreateStuff(CreatedStuff& stuff);
    void OnDisableCreator(ObjectCreator& creator);
    void OnDisableCreatedStuff(CreatedStuff& stuff);
    void OnDestroyCreatedStuff(CreatedStuff& stuff);
    void EndStuffs();

    void OnDisabled() override;

private:
    // False when an entry without a template ends the whole creation.
    bool ShowEffects(SceneObject& creator, SceneObject* target, SceneObject* sender,
                     SkillUseInfo& info);
    void Forget(ObjectCreator& creator);
};
