/*
 * Flies one stretch of a projectile. Init draws an aim offset, finds the way by type, sets the
 * counters and hooks onto the mover. From then on the mover's events keep the aim fresh and report
 * the arrival, while OnStep counts down the move time, the target resets and the creations on the
 * way. An arrival fires arriveCreators and then eventEndMove, which lets the projectile go on to
 * its next stretch. As the arrival can come inside Init, everything must be set before the mover
 * is told where to go.
 */
#include "battle/skills/ProjectileMove.h"

#include "battle/BattleView.h"
#include "battle/skills/Projectile.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/Effect.h"
#include "battle/units/Mover.h"
#include "core/math/RandomMT.h"
#include "engine/base/Random.h"
#include "engine/loop/Clock.h"

REGISTER_COMPONENT(ProjectileMove)

namespace {
constexpr float blindShot = 12;  // how far ahead a shot without a target is aimed
constexpr float lookedWay = 10;

bool RandomSign() { return RandomMT::Range(-1.0f, 1.0f) < 0; }
}  // namespace

void ProjectileMove::OnCreated() {
    // The flag is true by default, so types that do not chase an object have to lose it here;
    // Create and FollowsMover rely on that.
    isHoming = isHoming && (type == Type::ToTarget || type == Type::ToCreator);
    mover = GetComponent<Mover>();
    projectile = GetComponent<Projectile>();
}

void ProjectileMove::DrawAimOffset() {
    const Vec3 &min = targetPositionOffsetMin, &max = targetPositionOffsetMax;
    Vec3& offset = targetPositionOffSet;
    offset.x = RandomMT::Range(min.x, max.x);
    // Without homing the drawn range is mirrored about half of the time: 1 to 2 then means -2 to
    // -1. Height is mirrored by useSignY alone, with homing or without.
    if (!isHoming && RandomSign())
        offset.x = -offset.x;
    offset.y = RandomMT::Range(min.y, max.y);
    offset.z = RandomMT::Range(min.z, max.z);
    if (!isHoming && RandomSign())
        offset.z = -offset.z;
    if (useSignY && RandomSign())
        offset.y = -offset.y;
}

// A homing shot needs a new destination as its target moves, and a directed one needs the ground
// check on the way. Shots at a fixed position are told once, by Init.
bool ProjectileMove::FollowsMover() const {
    return isHoming || type == Type::ToDirection || type == Type::ToDirectionFromCreator ||
           type == Type::ToLookDirectionFromCreator;
}

void ProjectileMove::Init(SceneObject* newCreator, SceneObject* newTarget) {
    creator = newCreator;
    target = newTarget;
    enabled = true;
    DrawAimOffset();
    // Nothing may be left of the last flight or stretch.
    applyedTargets.clear();
    applyedResetCount = 0;
    mover->targetCollider = nullptr;
    // Without a way the whole projectile ends, not just this stretch; the mover has not been
    // hooked yet.
    if (!FindWay()) {
        projectile->End();
        return;
    }
    mover->ResetSpeed(speedRate);
    if (!startSound.empty())
        BattleView::PlaySound(*object, startSound);
    remainMoveTime = moveTime;
    // A moveTime of 2 with a randomMoveTime of 0.5 lasts between 1.5 and 2.5; an endless one stays
    // endless.
    if (randomMoveTime != 0)
        remainMoveTime += Random::rules.Range(-randomMoveTime, randomMoveTime);
    remainTargetResetTime = targetResetPeriod;
    remainMoveCreateTime = moveCreateInterval;
    mover->shotAngle = projectile->createInfo.shotAngle;
    if (startMoveApply)
        Create(moveCreators);

    // A waiting stretch leaves the mover off and unhooked, so within this class only the move time
    // can bring its arrival.
    mover->enabled = type != Type::Wait;
    if (type == Type::Wait)
        return;
    if (FollowsMover())
        mover->eventMove.Add(this, &ProjectileMove::UpdateTargetPosition);
    mover->eventArrive.Add(this, &ProjectileMove::OnMoverArrive);
    // Endless speed arrives inside this call.
    UpdateTargetPosition(*mover);
}

// Undoes what Init did to the mover. The moves of one projectile share that mover, so a hook left
// behind would let a finished stretch react to the flight of the next.
void ProjectileMove::OnDisabled() {
    mover->eventMove.Remove(this, &ProjectileMove::UpdateTargetPosition);
    mover->eventArrive.Remove(this, &ProjectileMove::OnMoverArrive);
    mover->ResetSpeed();
    applyedTargets.clear();
}

// Without a target the aim is a point 12 ahead of the creator. Height counts only for shots that
// arrive on the ground: from (0, 1, 0) to (0, 0, 12) the others fly along (0, 0, 1) and keep their
// height.
Vec3 ProjectileMove::DirectionToTarget(Vec3 from) const {
    Quat turn = Quat::Yaw(projectile->createInfo.shotRotation);
    Vec3 way;
    if (target)
        way = turn * (target->Position() + targetPositionOffSet - from);
    else
        way = creator->Position() + turn * creator->Forward() * blindShot + targetPositionOffSet -
              from;
    return (isArriveGround ? way : way.Flat()).Normalized();
}

bool ProjectileMove::FindWay() {
    Vec3 position = Position();
    switch (type) {
        case Type::ToTarget:
            if (!target)
                return false;
            mover->targetCollider = target->GetComponent<CapsuleCollider>();
            return true;
        case Type::ToPosition:
            if (!target)
                return false;
            targetPosition = target->Position() + targetPositionOffSet;
            return true;
        case Type::ToPositionFromCreatorRate: {
            if (!target)
                return false;
            Vec3 way = target->Position() + targetPositionOffSet - position;
            // The rate is a share of the way from here to the target: from x 2 to x 10 a rate of
            // 0.5 leads to 6, and a rate of 2 leads to 18, beyond the target.
            targetPosition = position + way * toPositionRate;
            return true;
        }
        case Type::ToCreator:
            if (!target)
                return false;
            // The creator takes the target's place, so the steering and the homing creations below
            // both go to it.
            target = creator;
            return target;
        case Type::ToDirection:
            targetDirection = DirectionToTarget(position);
            return true;
        case Type::ToDirectionFromCreator: {
            Vec3 start = creator->Position();
            // Measures from the creator's place at the shot's own height. Shots that start side by
            // side thus fly in parallel, given the same offset and rotation, instead of meeting at
            // the target.
            targetDirection = DirectionToTarget({start.x, position.y, start.z});
            return true;
        }
        case Type::ToLookDirectionFromCreator:
            targetDirection = creator->Forward() * lookedWay;
            return true;
        case Type::Wait:
            return true;
    }
    return true;
}

void ProjectileMove::UpdateTargetPosition(Mover&) {
    // On its last step it has arrived already.
    if (!mover->enabled)
        return;
    if (isArriveGround && Position().y <= 0) {
        // Puts the shot on the ground before it arrives, because the creations and effects of the
        // arrival take their place from it.
        mover->SetPosition(Position().Flat(), false);
        OnArrive();
        return;
    }
    switch (type) {
        case Type::ToDirection:
        case Type::ToDirectionFromCreator:
        case Type::ToLookDirectionFromCreator:
            // Told once; telling it again would only name the same way.
            if (mover->targetDirection != targetDirection)
                mover->SetTargetDirection(targetDirection);
            break;
        case Type::ToTarget:
        case Type::ToCreator:
            // A lost target ends the projectile without OnArrive, so arriveCreators do not fire.
            if (target)
                mover->SetDestination(target->Position() + targetPositionOffSet);
            else
                projectile->End();
            break;
        case Type::ToPosition:
        case Type::ToPositionFromCreatorRate:
            mover->SetDestination(targetPosition);
            break;
        case Type::Wait:
            break;
    }
}

void ProjectileMove::OnStep() {
    constexpr float step = float(Clock::Step);
    if (accel != 0)
        mover->AddSpeed(accel);
    // A time that is endless, or that starts at zero or below, sets no limit.
    if (remainMoveTime > 0 && remainMoveTime < endless) {
        remainMoveTime -= step;
        if (remainMoveTime <= 0) {
            OnArrive();
            return;
        }
    }
    // With a finite reset period things are created only at the resets; the shorter rhythm further
    // down is then never reached.
    if (remainTargetResetTime < endless) {
        remainTargetResetTime -= step;
        if (remainTargetResetTime > 0)
            return;
        applyedTargets.clear();
        ++applyedResetCount;
        // Adding the period keeps the overshoot: with a period of 0.25 and steps of 0.1 the rest
        // is -0.05 after three steps, and the next wait is 0.2.
        remainTargetResetTime += targetResetPeriod;
        Create(moveCreators);
        return;
    }
    remainMoveCreateTime -= step;
    if (remainMoveCreateTime <= 0) {
        remainMoveCreateTime += moveCreateInterval;
        Create(moveCreators);
    }
}

void ProjectileMove::Create(ObjectCreators& creators) {
    if (creators.creators.empty() || !creator)
        return;
    // Works on a copy, so the change is always reckoned from the strength at launch and does not
    // pile up. With a rate of 0.2 and three resets, a valueRate of 1 becomes 1.6 on Increase and
    // 0.4 on Decrease.
    SkillUseInfo info = projectile->createInfo;
    double change = valueApplyTypeRate * double(applyedResetCount);
    if (valueApplyType == ValueApplyType::Increase)
        info.valueRate += change;
    else if (valueApplyType == ValueApplyType::Decrease)
        info.valueRate -= change;
    // A shot that only follows its target serves it with every creator.
    bool servesOnce = !isHoming || !moveCreators.creators.empty();
    creators.Create(*creator, isHoming ? target.Get() : nullptr, object, Position(),
                    servesOnce ? &applyedTargets : nullptr, info);
}

void ProjectileMove::OnMoverArrive(Mover& arrived) {
    // One that is under way again belongs to the next stretch already.
    if (!arrived.enabled)
        OnArrive();
}

// The event must come last: its listener disables this stretch and may start the next one before
// the call returns.
void ProjectileMove::OnArrive() {
    mover->enabled = false;
    Create(arriveCreators);
    ShowArrival();
    eventEndMove();
}

void ProjectileMove::ShowArrival() const {
    if (!BattleView::fxOn)
        return;
    for (const auto& pref : arriveEffectPrefs) {
        // An empty entry is not skipped; it sends the skill's name through eventNumber in place of
        // an effect.
        if (pref)
            Effect::Spawn(*pref, Position() + Vec3{0, 0.5f, -0.25f}, pref->object->Rotation());
        else
            BattleView::eventNumber(
                *object, {BattleView::Number::Normal, 0, false, projectile->createInfo.skillName});
    }
}
