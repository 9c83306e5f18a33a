/*
 * Moves an object one physics step at a time and raises events as it starts, moves, arrives or
 * changes speed. Callers give it a destination or a direction, each of which replaces the other.
 * OnStep then lets a force go first, and otherwise takes the way for units or the one for other
 * things; the new place goes through SetPosition. Steps count from stepPosition, not from the
 * object's own position, so a move made past SetPosition does not change the walk until the next
 * enabling.
 */
#include "battle/units/Mover.h"

#include <cmath>

#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(Mover)

namespace {
constexpr float leastTurn = 0.01f;  // squared length of way below which nobody turns

bool IsZero(Vec3 v) { return Near(v, {}); }
}  // namespace

void Mover::OnCreated() {
    oriSpeed = currentSpeed;
    ownSpeed = oriSpeed;
    targetPosition = stepPosition = Position();
    life = GetComponent<Life>();
    if (life) {
        life->eventDie.Add(this, &Mover::OnLifeDie);
        life->eventResurrect.Add(this, &Mover::OnLifeResurrect);
    }
    ownerAttr = GetComponent<AttributeContainer>();
    // Whatever carries an AttributeContainer steps as a unit. StepUnit reads `life` unchecked, so
    // such an object needs a Life as well.
    isCharacter = ownerAttr;
}

void Mover::OnEnabled() {
    eventStart(*this);
    stepPosition = Position();
}

void Mover::OnDisabled() {
    eventEnd(*this);
    useCustomAnimation = false;
    // The next SetDestination works out `direction` ahead of the step again.
    firstSetDestination = false;
}

void Mover::OnLifeDie(Life&) {
    targetPosition = Position();
    enabled = false;
}

void Mover::OnLifeResurrect(Life&) { targetPosition = Position(); }

float Mover::StepLength() const { return currentSpeed * baseMulSpeed * float(Clock::Step); }

void Mover::SetDestination(Vec3 position) {
    targetPosition = position;
    targetDirection = {};
    // The first step's way is known before the step, so that nobody looks the wrong way meanwhile.
    if (!firstSetDestination) {
        firstSetDestination = true;
        direction = position - Position();
        float step = StepLength();
        // With a step of 0.1, a target 0.05 away keeps the whole way and gets no rise, just as the
        // step itself would arrive there.
        if (direction.SquaredLength() > step * step)
            direction = direction.Normalized() * step + Vec3{0, step * shotAngle, 0};
    }
    // Infinite speed arrives within this call, so the arrival handlers run before it returns.
    if (std::isinf(currentSpeed))
        OnStep();
}

void Mover::SetTargetDirection(Vec3 newDirection) {
    targetDirection = newDirection;
    targetPosition = Position();
    // A zero direction means stop: stepPosition is brought level with the target, so the next step
    // arrives on the spot.
    if (IsZero(newDirection))
        SetPosition(targetPosition, false);
    if (std::isinf(currentSpeed))
        OnStep();
}

void Mover::SetPosition(Vec3 position, bool invokeEvent) {
    stepPosition = position;
    object->SetPosition(position);
    if (invokeEvent)
        eventMove(*this);
}

void Mover::SetEnable(bool enable, bool customAnimation) {
    useCustomAnimation = customAnimation;
    enabled = enable;
}

void Mover::ApplySpeed() {
    // Own speed 4, 2 added and a factor of 1.5 give 9. Dividing by 1.5 and adding -2, in either
    // order, leads back to 4.
    currentSpeed = float((ownSpeed + addedSpeed) * multipliedSpeed);
    eventChangeSpeed(*this);
}

void Mover::MultiplySpeed(float value) {
    multipliedSpeed *= value;
    ApplySpeed();
}

void Mover::DivideSpeed(float value) {
    multipliedSpeed /= value;
    ApplySpeed();
}

void Mover::AddSpeed(float value) {
    addedSpeed += value;
    ApplySpeed();
}

void Mover::ResetSpeed(float rate) {
    // Starts from oriSpeed, so repeated resets do not pile up their rates. Unlike ApplySpeed, this
    // raises no eventChangeSpeed.
    currentSpeed = oriSpeed * rate;
    ownSpeed = currentSpeed;
    addedSpeed = 0;
    multipliedSpeed = 1;
}

Vec3 Mover::ClampWorldPos(Vec3 position) {
    const BattleContext& battle = BattleContext::Get();
    position.x = Clamp(position.x, battle.minPosX, battle.maxPosX);
    position.z = Clamp(position.z, battle.minPosZ, battle.maxPosZ);
    return position;
}

void Mover::SetForceWithRotation(Vec3 newForce, Quat rotation) {
    force = newForce;
    // A zero force changes neither the rotation nor `enabled`; ending a push is left to
    // ResetForce.
    if (force.SquaredLength() > 0) {
        object->SetRotation(rotation);
        enabled = true;
    }
}

void Mover::ResetForce() {
    force = {};
    enabled = false;
}

void Mover::OnStep() {
    if (isTeleporting)
        return;
    if (force.SquaredLength() > 0)
        Place(ClampWorldPos(stepPosition + force * float(Clock::Step)));
    else if (isCharacter)
        StepUnit();
    else
        StepThing();
}

void Mover::Place(Vec3 position) { SetPosition(position, true); }

void Mover::LookAlong(Vec3 way) {
    if (way.SquaredLength() > leastTurn)
        object->SetRotation(Quat::Look(way));
}

void Mover::Arrive(Vec3 position) {
    // Disabled first: a handler of the arrival may already send it on.
    enabled = false;
    Place(position);
    eventArrive(*this);
    eventArriveBound(*this);
}

void Mover::StepUnit() {
    float step = StepLength();
    if (!IsZero(targetDirection)) {
        direction = targetDirection;
        LookAlong(direction);
        // The push from neighbours comes on top of the step, so a unit can cover more than
        // StepLength here.
        Place(ClampWorldPos(stepPosition + direction.Normalized() * step + life->spreadForce));
        return;
    }
    direction = targetPosition - stepPosition;
    Skill* skill = ownerAttr->skillUser ? ownerAttr->skillUser->currentActiveSkill.Get() : nullptr;
    // A skill that moves its user backwards keeps the face turned away from the way walked.
    LookAlong(skill && skill->isBackMoving() ? -direction : direction);
    if (direction.SquaredLength() <= step * step) {
        Arrive(ClampWorldPos(targetPosition));
        return;
    }
    Vec3 next = stepPosition + direction.Normalized() * step + life->spreadForce +
                Vec3{0, step * shotAngle, 0};
    direction = next - stepPosition;
    Place(ClampWorldPos(next));
}

void Mover::StepThing() {
    if (targetCollider && targetCollider->BoundsContain(Position())) {
        // Cleared before arriving, so that a handler can set a new collider and the old one cannot
        // end the next journey.
        targetCollider = nullptr;
        Arrive(targetPosition);
        return;
    }
    if (std::isinf(currentSpeed)) {
        Arrive(targetPosition);
        return;
    }
    float step = StepLength();
    if (!IsZero(targetDirection)) {
        direction = targetDirection;
        LookAlong(direction);
        // Nothing outside StepUnit and the force is clamped, so a projectile may leave the stage.
        Place(stepPosition + direction.Normalized() * step);
        return;
    }
    Vec3 way = targetPosition - stepPosition;
    LookAlong(way);
    if (way.SquaredLength() <= step * step) {
        Arrive(targetPosition);
        return;
    }
    direction = way;
    Place(stepPosition + way.Normalized() * step + Vec3{0, step * shotAngle, 0});
}
