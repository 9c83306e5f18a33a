/*
 * Works out how an effect is turned from the prefab's rotationType, the creator and the target.
 * The turn starts with the default rotation, no mirroring and the configured offSet, so a case
 * that finds no target hands back exactly these.
 */
#include "battle/units/EffectCreator.h"

EffectCreator::Turn EffectCreator::TurnFor(const SceneObject& creator,
                                           const SceneObject* target) const {
    Turn turn{{}, false, offSet};
    switch (effectPref->rotationType) {
        case EffectRotationType::Template:
            turn.rotation = effectPref->object->LocalRotation();
            break;
        case EffectRotationType::CreatorToTarget:
            if (target)
                turn.rotation = Quat::Look(target->Position() - creator.Position());
            break;
        case EffectRotationType::TargetToCreator:
            if (target)
                turn.rotation = Quat::Look(creator.Position() - target->Position());
            break;
        case EffectRotationType::CreatorFoward:
            // Whoever looks to the left shows the effect mirrored.
            if (creator.Rotation().Euler().y >= 180) {
                turn.rotation = Quat::Yaw(180);
                turn.flip = true;
                // The offset is mirrored along with the picture: with offSet.x at 2 and the
                // creator at a yaw of 270, the effect gets -2.
                turn.offSet.x = -turn.offSet.x;
            }
            break;
    }
    return turn;
}
