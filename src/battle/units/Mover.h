#pragma once

#include <limits>

#include "battle/units/ActionBehaviour.h"
#include "battle/units/CapsuleCollider.h"
#include "engine/math/Quat.h"
#include "engine/scene/SceneEvent.h"

class AttributeContainer;
class Life;
class Mover;
using MoverEvent = SceneEvent<Mover&>;

// Walks a unit or projectile towards a point or along a direction, one physics step at a time.
// A knock-back or pull overrides both until it ends.
class Mover : public ActionBehaviour {
    COMPONENT(Mover, ActionBehaviour, currentSpeed, shotAngle, targetCollider, eventArriveBound)
    REQUIRED(currentSpeed)

    float currentSpeed = 0;  // world units a second; infinity arrives at once
    float baseMulSpeed = 1;  // from the unit's stats
    Vec3 targetPosition;
    Vec3 targetDirection;  // zero while there is a destination
    Vec3 direction;        // how far the last step went
    Event<Mover&> eventStart, eventEnd, eventMove, eventArrive, eventChangeSpeed;
    MoverEvent eventArriveBound;  // after eventArrive
    bool isCharacter = false;
    Ref<Life> life;
    Vec3 force;
    float oriSpeed = 0;  // the template's speed
    bool useCustomAnimation = false;
    float shotAngle = 0;  // rise for each unit of way to a destination
    bool isSkillMoving = false;
    Ref<CapsuleCollider> targetCollider;  // what is no unit also arrives by touching this
    Ref<AttributeContainer> ownerAttr;
    bool isTeleporting = false;

    void SetDestination(Vec3 position);
    void SetTargetDirection(Vec3 newDirection);
    void SetPosition(Vec3 position, bool invokeEvent);
    void SetEnable(bool enable, bool customAnimation);

    // Changes of the speed are remembered apart from the template's speed, so whatever is added or
    // multiplied can be taken back in any order.
    void MultiplySpeed(float value);
    void DivideSpeed(float value);
    void AddSpeed(float value);
    // Forgets all changes; from now on they count from the template's speed times `rate`.
    void ResetSpeed(float rate = 1);

    // Holds x and z inside the stage; height is left alone.
    static Vec3 ClampWorldPos(Vec3 position);

    void SetForceWithRotation(Vec3 newForce, Quat rotation);
    void ResetForce();

    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override;
    void OnDisabled() override;

private:
    void OnLifeDie(Life&);
    void OnLifeResurrect(Life&);
    void ApplySpeed();
    float StepLength() const;
    void StepUnit();
    void StepThing();
    void Place(Vec3 position);
    void LookAlong(Vec3 way);
    void Arrive(Vec3 position);

    bool firstSetDestination = false;
    Vec3 stepPosition;
    double ownSpeed = 0, addedSpeed = 0, multipliedSpeed = 1;
};
