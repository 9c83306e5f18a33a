#include "battle/units/ItemCreator.h"

CreatedStuff* ItemCreator::Create(SceneObject&, SceneObject*, SceneObject*, Vec3, SkillUseInfo&) {
    return &Instantiate(itemPref);
}
