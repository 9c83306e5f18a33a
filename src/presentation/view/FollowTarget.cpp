/*
 * Moves an object after a target in steps that don't depend on each other's result: turn, size,
 * then place. OnFirstRun records the starting place, takes the offsets and then listens for a
 * change of leader; from there one of the three frame callbacks, picked by UpdateMode, calls
 * Follow. The place is reached by a spring, which keeps its velocity between frames, or by a share
 * of the remaining way, which is cut by the distance limits. The anchor has the last word on the
 * place in both cases.
 */
#include "presentation/view/FollowTarget.h"

#include <cmath>

#include "battle/stage/StageSystem.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(FollowTarget)

namespace {
// Straight between two turns, brought back to length one; the shorter way round.
Quat Blend(Quat from, Quat to, float t) {
    t = Clamp01(t);
    // A quaternion and its negative are the same turn. A negative dot product means that the far
    // one of the pair was given, so it is flipped before the mixing.
    float sign = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w < 0 ? -1 : 1;
    auto mix = [&](float a, float b) { return a + (b * sign - a) * t; };
    Quat q{mix(from.x, to.x), mix(from.y, to.y), mix(from.z, to.z), mix(from.w, to.w)};
    float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return length > 0 ? Quat{q.x / length, q.y / length, q.z / length, q.w / length} : to;
}
}  // namespace

// This is (1 - rate) to the power of 60 * dt. With rate 0.1 a frame of 1/60 s leaves 0.9 of the
// way and one of 1/30 s leaves 0.9 * 0.9 = 0.81, the same as two short frames. A rate of 1 or more
// leaves nothing. At that rate a dt of 0 would multiply infinity by zero, which is why the callers
// test for it first.
float FollowTarget::LerpRate(float rate, float dt) {
    return std::exp2(std::log2(1 - Clamp01(rate)) * 60 * dt);
}
float FollowTarget::Lerp(float value, float target, float rate, float dt) {
    return dt == 0 ? value : target + (value - target) * Clamp01(LerpRate(rate, dt));
}
Vec3 FollowTarget::Lerp(Vec3 value, Vec3 target, float rate, float dt) {
    return {Lerp(value.x, target.x, rate, dt), Lerp(value.y, target.y, rate, dt),
            Lerp(value.z, target.z, rate, dt)};
}
// LerpRate gives the share that is left, so the blend starts from the target and goes back towards
// the value.
Quat FollowTarget::Lerp(Quat value, Quat target, float rate, float dt) {
    return dt == 0 ? value : Blend(target, value, LerpRate(rate, dt));
}
// One step of a damped spring: the pull grows with the distance, the brake with the velocity. At
// frequency 3, w is about 18.85, so from rest at distance 1 a step of 1/60 s gives a velocity of
// about 5.9.
float FollowTarget::SpringVelocity(float current, float target, float velocity, float damping,
                                   float frequency, float dt) {
    float w = 2 * Pi * frequency;
    return velocity + (target - current) * w * w * dt - 2 * dt * w * damping * velocity;
}
void FollowTarget::Spring(Vec3& current, Vec3 target, Vec3& velocity, float damping,
                          float frequency, float speed, float dt) {
    for (float Vec3::* axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        float next =
            SpringVelocity(current.*axis, target.*axis, velocity.*axis, damping, frequency, dt);
        // The speed setting is the share by which the velocity nears the spring's; at 1 or more it
        // is taken whole. The place then moves with the new velocity, not the old one.
        velocity.*axis = Lerp(velocity.*axis, next, speed, Clock::GameDelta());
        current.*axis += velocity.*axis * dt;
    }
}

void FollowTarget::OnFirstRun() {
    // Runs before the leader is looked up, so the offsets are measured against a target that was
    // already set.
    Initialization();
    StageSystem* stage = StageSystem::instance;
    if (!stage)
        return;
    stage->eventChangeLeader.Add(this, &FollowTarget::OnChangeLeader);
    // The party may have been placed before anybody listened.
    if (!Target && stage->GetLeader())
        OnChangeLeader(*stage->GetLeader());
}

void FollowTarget::OnChangeLeader(AttributeContainer& attr) { Target = attr.object; }

void FollowTarget::Initialization() {
    SetInitialPosition();
    SetOffset();
}

// Takes the starting place anew, so the axes that aren't followed and the anchor hold on to where
// the object is now.
void FollowTarget::StartFollowing() {
    FollowPosition = true;
    SetInitialPosition();
}

void FollowTarget::SetInitialPosition() {
    _initialPosition = localSpace() ? object->LocalPosition() : object->Position();
    _initialRotation = object->Rotation();
}

void FollowTarget::SetOffset() {
    if (!Target)
        return;
    // With the object at height 5 and the target at 2, a flagged Y axis gets an offset of 3,
    // replacing the value set before.
    Vec3 distance = object->Position() - Target->Position();
    if (AddInitialDistanceXToXOffset)
        Offset.x = distance.x;
    if (AddInitialDistanceYToYOffset)
        Offset.y = distance.y;
    if (AddInitialDistanceZToZOffset)
        Offset.z = distance.z;
}

void FollowTarget::Follow() {
    FollowTargetRotation();
    FollowTargetScale();
    FollowTargetPosition();
}
void FollowTarget::OnFrame() {
    if (UpdateMode == UpdateModes::Update && Target)
        Follow();
}
void FollowTarget::OnStep() {
    // Needs no test for a target, as each of the steps in Follow makes its own.
    if (UpdateMode == UpdateModes::FixedUpdate)
        Follow();
}
void FollowTarget::OnLateFrame() {
    if (UpdateMode == UpdateModes::LateUpdate)
        Follow();
}

Vec3 FollowTarget::Wanted() const {
    Vec3 wanted = Target->DrawnPosition() + Offset;
    if (!FollowPositionX)
        wanted.x = _initialPosition.x;
    if (!FollowPositionY)
        wanted.y = _initialPosition.y;
    if (!FollowPositionZ)
        wanted.z = _initialPosition.z;
    return wanted;
}

void FollowTarget::Write(Vec3 position) {
    if (localSpace())
        object->SetLocalPosition(position);
    else
        object->SetPosition(position);
}

void FollowTarget::FollowTargetPosition() {
    if (!Target || !FollowPosition)
        return;
    float dt = Clock::GameDelta();
    Vec3 wanted = Wanted();
    Vec3 here = object->Position();
    if (InterpolatePosition && FollowPositionMode == FollowModes::MMSpring) {
        Spring(here, wanted, _velocity, PositionSpringDamping, PositionSpringFrequency,
               FollowPositionSpeed, dt);
        Write(here);
    } else {
        float distance = Distance(here, wanted);
        // Without interpolation this stays the whole way, and the object arrives at once.
        float moved = distance;
        if (InterpolatePosition && FollowPositionMode == FollowModes::RegularLerp)
            moved = distance * Clamp01(dt * FollowPositionSpeed);
        else if (InterpolatePosition)
            moved = dt == 0 ? 0 : distance * (1 - Clamp01(LerpRate(FollowPositionSpeed, dt)));
        moved = ApplyMinMaxDistancing(distance, moved);
        // Below this distance the object is as good as there, and dividing by it could mean
        // dividing by zero.
        if (distance > 0.00001f)
            object->SetPosition(here + (wanted - here) * (moved / distance));
    }
    if (!AnchorToInitialPosition ||
        Distance(object->Position(), _initialPosition) <= MaxDistanceToAnchor)
        return;
    Vec3 away = (localSpace() ? object->LocalPosition() : object->Position()) - _initialPosition;
    // Pulls the object back along the line to its starting place, onto a sphere with the radius
    // MaxDistanceToAnchor.
    Write(_initialPosition + away.Normalized() * std::min(away.Length(), MaxDistanceToAnchor));
}

float FollowTarget::ApplyMinMaxDistancing(float distance, float moved) const {
    if (UseMinimumDistanceBeforeFollow && distance - moved < MinimumDistanceBeforeFollow)
        moved = 0;
    if (UseMaximumDistance && distance - moved >= MaximumDistance)
        moved = distance - MaximumDistance;
    return moved;
}

void FollowTarget::FollowTargetRotation() {
    if (!Target || !FollowRotation)
        return;
    Quat wanted = Target->Rotation();
    float dt = Clock::GameDelta();
    if (!InterpolateRotation)
        object->SetRotation(wanted);
    else if (FollowRotationMode == FollowModes::RegularLerp)
        object->SetRotation(Blend(object->Rotation(), wanted, dt * FollowRotationSpeed));
    else
        object->SetRotation(Lerp(object->Rotation(), wanted, FollowRotationSpeed, dt));
}

void FollowTarget::FollowTargetScale() {
    if (!Target || !FollowScale)
        return;
    Vec3 wanted = Target->LocalScale() * FollowScaleFactor, scale = object->LocalScale();
    float dt = Clock::GameDelta();
    if (!InterpolateScale)
        scale = wanted;
    else if (FollowScaleMode == FollowModes::RegularLerp)
        scale += (wanted - scale) * Clamp01(dt * FollowScaleSpeed);
    else
        scale = Lerp(scale, wanted, FollowScaleSpeed, dt);
    object->SetLocalScale(scale);
}
