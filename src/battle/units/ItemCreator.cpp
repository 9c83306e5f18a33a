/*
 * Copies itemPref on each call and returns the copy, whatever the arguments.
 */
#include "battle/units/ItemCreator.h"

REGISTER_COMPONENT(ItemCreator)

CreatedStuff* ItemCreator::Create(SceneObject&, SceneObject*, SceneObject*, Vec3, SkillUseInfo&) {
    return &Instantiate(itemPref);
}
