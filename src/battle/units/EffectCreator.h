#pragma once

#include "battle/units/Effect.h"
#include "engine/scene/SceneObject.h"

ENUM(EffectPositionType, Creator, CurTarget, AllSplashed, Sender, TargetPosition,
     CurTargetFromCreator, CreatedStuff)
ENUM(EffectBodyType, Bottom, Center, Top, BothHand, RightHand, LeftHand)

// A visual effect that belongs to a creator or a skill, and where it appears.
struct EffectCreator {
    FIELDS(EffectCreator, effectPref, positionType, offSet, bodyType, isLink,
           shootPosForCurTargetFromCreator)

    Ref<Effect> effectPref;
    EffectPositionType positionType = EffectPositionType::Creator;
    Vec3 offSet;
    EffectBodyType bodyType = EffectBodyType::Bottom;
    bool isLink = false;  // ends with what its creator made
    Ref<SceneObject> shootPosForCurTargetFromCreator;

    // How the effect is turned, and whether it is mirrored then.
    struct Turn {
        Quat rotation;
        bool flip = false;
        Vec3 offSet;
    };
    Turn TurnFor(const SceneObject& creator, const SceneObject* target) const;
};
