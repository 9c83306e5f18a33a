/*
 * Pairs a skill's or effect's own list of creators with a second one that AddCreators fills from
 * another ObjectCreators and RemoveCreators takes back, and declares how to fire them at a target.
 */
#pragma once

#include <vector>

#include "battle/units/ObjectCreator.h"

// The creators of a skill or effect, fired together, and those that others lent to it.
struct ObjectCreators {
    FIELDS(ObjectCreators, creators)

    std::vector<Ref<ObjectCreator>> creators;
    std::vector<int> additionalOverrideLevels;
    std::vector<Ref<ObjectCreator>> additionalCreators;

    void Create(SceneObject& creator, SceneObject* target, SceneObject* sender, Vec3 targetPosition,
                std::vector<Ref<SectorEntity>>* exceptTargets, SkillUseInfo& info);
    void CreateOne(int createCount, int idx, SceneObject& creator, SceneObject* target,
                   SceneObject* sender, Vec3 targetPosition,
                   std::vector<Ref<SectorEntity>>* exceptTargets, SkillUseInfo& info);
    // The one level given here goes with the whole of `other`.
    void AddCreators(const ObjectCreators& other, int overrideLevel);
    void RemoveCreators(const ObjectCreators& other);
    void EndStuffs();
};
