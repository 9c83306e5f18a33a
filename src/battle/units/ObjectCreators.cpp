/*
 * Runs the creators of a skill in order, followed by those borrowed from other skills through
 * AddCreators, which use a level of their own. Create fires all of them as a first firing,
 * CreateOne a single own creator with the count it is given, and EndStuffs ends what both groups
 * made.
 */
#include "battle/units/ObjectCreators.h"

#include <algorithm>

#include "battle/skills/SkillUseInfo.h"

void ObjectCreators::Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                            Vec3 targetPosition, std::vector<Ref<SectorEntity>>* exceptTargets,
                            SkillUseInfo& info) {
    for (size_t i = 0; i < creators.size(); ++i) {
        info.createIdx = int(i);
        // A list of exceptTargets is shared by the whole row, so a target served by one creator is
        // skipped by the next.
        creators[i]->Create(creator, target, sender, targetPosition, exceptTargets, info, 0);
    }
    for (size_t i = 0; i < additionalCreators.size(); ++i) {
        // A copy, so the borrowed level and index do not reach the caller's info.
        SkillUseInfo own = info;
        own.createIdx = int(i);
        own.applyedSkillLevel = additionalOverrideLevels[i];
        if (ObjectCreator* additional = additionalCreators[i])
            additional->Create(creator, target, sender, targetPosition, exceptTargets, own, 0);
    }
}

void ObjectCreators::CreateOne(int createCount, int idx, SceneObject& creator, SceneObject* target,
                               SceneObject* sender, Vec3 targetPosition,
                               std::vector<Ref<SectorEntity>>* exceptTargets, SkillUseInfo& info) {
    // With three creators an index of 5 fires the last one; with none it becomes -1 and nothing
    // happens.
    idx = std::min(idx, int(creators.size()) - 1);
    if (idx >= 0)
        creators[idx]->Create(creator, target, sender, targetPosition, exceptTargets, info,
                              createCount);
}

void ObjectCreators::AddCreators(const ObjectCreators& other, int overrideLevel) {
    for (const auto& creator : other.creators) {
        additionalCreators.push_back(creator);
        additionalOverrideLevels.push_back(overrideLevel);
    }
}

void ObjectCreators::RemoveCreators(const ObjectCreators& other) {
    for (const auto& creator : other.creators) {
        auto found = std::find(additionalCreators.begin(), additionalCreators.end(), creator.Get());
        if (found == additionalCreators.end())
            continue;
        additionalCreators.erase(found);
        additionalOverrideLevels.pop_back();
    }
}

void ObjectCreators::EndStuffs() {
    for (auto* list : {&creators, &additionalCreators})
        for (const auto& creator : *list)
            if (creator)
                creator->EndStuffs();
}
