/*
 * Holds the settings and the running state of one stretch of flight. The fields named in COMPONENT
 * are settings; the others are filled by OnCreated and Init or counted in OnStep. The owner calls
 * Init to begin the stretch and listens to eventEndMove to learn that it has arrived.
 */
#pragma once

#include <limits>
#include <string>
#include <vector>

#include "battle/skills/SectorEntity.h"
#include "battle/units/ObjectCreators.h"

class Effect;
class Projectile;

// One stretch of a projectile's flight, with what it does on its way and where it arrives.
class ProjectileMove : public Component {
    COMPONENT(ProjectileMove, Component, type, valueApplyType, valueApplyTypeRate, speedRate, accel,
              moveTime, randomMoveTime, isArriveGround, targetResetPeriod, toPositionRate, isHoming,
              targetPositionOffsetMin, targetPositionOffsetMax, useSignY, startMoveApply,
              moveCreators, arriveCreators, arriveEffectPrefs, startSound)
    ENUM_MEMBER(Type, ToTarget, ToPosition, ToDirection, ToDirectionFromCreator, ToCreator, Wait,
                ToPositionFromCreatorRate, ToLookDirectionFromCreator)
    // How the strength of what it creates changes each time its targets are reset.
    ENUM_MEMBER(ValueApplyType, One, Increase, Decrease)
    static constexpr float endless = std::numeric_limits<float>::infinity();
    // Time between two creations on the way while targetResetPeriod is endless.
    static constexpr float moveCreateInterval = 0.1f;

    Type type = Type::ToTarget;
    ValueApplyType valueApplyType = ValueApplyType::One;
    float valueApplyTypeRate = 1;
    float speedRate = 1;
    float accel = 0;
    float moveTime = endless;
    // Widens moveTime to both sides, drawn anew by each Init.
    float randomMoveTime = 0;
    // Counts reaching height zero as arrival, and lets a directed shot tilt up or down.
    bool isArriveGround = false;
    // When finite, the served targets are forgotten after each period and may be served again.
    float targetResetPeriod = endless;
    float toPositionRate = 1;
    // Survives OnCreated only for ToTarget and ToCreator.
    bool isHoming = true;
    Vec3 targetPositionOffsetMin;
    Vec3 targetPositionOffsetMax;
    bool useSignY = true;
    // Fires moveCreators once in Init, before the mover sets out.
    bool startMoveApply = false;
    ObjectCreators moveCreators;
    ObjectCreators arriveCreators;
    std::vector<Ref<Effect>> arriveEffectPrefs;
    std::string startSound;

    Ref<SceneObject> creator;
    Ref<SceneObject> target;
    Vec3 targetPositionOffSet;
    // Fixed by FindWay for the two types that fly to a position; it does not follow the target
    // afterwards.
    Vec3 targetPosition;
    Vec3 targetDirection;
    Ref<Mover> mover;
    Ref<Projectile> projectile;
    EntityList applyedTargets;  // those already served on this stretch
    // Multiplies valueApplyTypeRate in Create; each Init starts it from zero.
    int applyedResetCount = 0;
    float remainTargetResetTime = 0;
    float remainMoveTime = 0;
    float remainMoveCreateTime = 0;

    Event<> eventEndMove;

    // Begins this stretch.
    void Init(SceneObject* newCreator, SceneObject* newTarget);

    void OnCreated() override;
    void OnStep() override;
    void OnDisabled() override;

private:
    // Has to run before FindWay, which adds the drawn offset to the aim.
    void DrawAimOffset();
    bool FindWay();  // false when the flight cannot go on
    Vec3 DirectionToTarget(Vec3 from) const;
    bool FollowsMover() const;
    void UpdateTargetPosition(Mover&);
    void Create(ObjectCreators& creators);
    void OnMoverArrive(Mover& arrived);
    void OnArrive();
    void ShowArrival() const;
};
