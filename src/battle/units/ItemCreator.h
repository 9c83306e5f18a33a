#pragma once

#include "battle/units/ObjectCreator.h"

// Puts a copy of an object into the world.
class ItemCreator : public ObjectCreator {
    COMPONENT(ItemCreator, ObjectCreator, itemPref, count)

    Ref<CreatedStuff> itemPref;
    int count = 1;

    CreatedStuff* Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                         Vec3 targetPosition, SkillUseInfo& info) override;
};
