/*
 * Moves a unit through one stretch of a skill and fires the skill's creators at its start, on the
 * way or on arrival. Init sets the wait, OnStep counts it down, and StartMove then gives the
 * shared Mover a speed and a destination. Moving keeps these up to date until the time runs out in
 * CalcEnd or the Mover reports its arrival. Either way EndMove takes back what StartMove did to
 * the Mover before Arrive tells the listeners.
 */
#include "battle/skills/SkillMover.h"

#include "battle/BattleView.h"
#include "battle/skills/Skill.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillMover)

namespace {
constexpr float farAway = 100;        // where a movement without an end heads for
constexpr float besideTarget = 1.5f;  // from the edge of the target's body
constexpr float behindTarget = 0.9f;
constexpr float arrivedBehind = 0.005f;  // squared distance
}  // namespace

void SkillMover::OnCreated() {
    mover = object->GetComponentInParent<Mover>();
    skill = GetComponent<Skill>();
    mover->eventArrive.Add(this, &SkillMover::OnArrive);
}

void SkillMover::OnEnabled() {
    // The turn towards the target happens once, here; StartMove gives a RotateToTarget no
    // destination. Standing on the same spot there is no direction to look in, so the rotation
    // stays.
    isMoving = false;
    if (type == Type::RotateToTarget && target)
        if (Vec3 way = target->Position() - mover->Position(); !Near(way, {}))
            mover->object->SetRotation(Quat::Look(way));
    skill->RequestAnimation(loopAnimation);
}

void SkillMover::Init(int idx, SectorEntity* moveTarget, float useHaste) {
    skillMoverIdx = idx;
    target = moveTarget;
    haste = useHaste;
    isMoving = false;
    remainEndTime = 0;
    // Haste shortens the wait: 0.3 at a haste of 1.5 is 0.2. Without a wait the movement starts
    // within this call, since OnStep starts only those that still have time left.
    remainStartTime = startTime / haste;
    if (remainStartTime == 0)
        StartMove();
}

void SkillMover::OnStep() {
    constexpr float step = float(Clock::Step);
    // The step that ends the wait doesn't move yet; that begins with the next one. An endless end
    // time stays infinite however much is taken off, so such a movement isn't ended by time.
    if (remainStartTime > 0) {
        remainStartTime -= step;
        if (remainStartTime <= 0) {
            remainStartTime = 0;
            StartMove();
        }
    } else if (remainEndTime > 0) {
        remainEndTime -= step;
        Moving();
        // Moving fires creators, and these may have ended the movement already.
        if (isMoving && remainEndTime <= 0)
            CalcEnd();
    }
}

// Only who runs through a crowd meets the same unit again and again.
void SkillMover::Create() {
    skill->Create(createCount, skillMoverIdx,
                  createType == CreateType::Collision ? &applyedTargets : nullptr);
    ++createCount;
}

float SkillMover::ReachOfTarget() const {
    return target->life->attr->attrCollider->radius + besideTarget;
}

bool SkillMover::IsBesideTarget() const {
    // The slack of half a percent lets a unit that stands at its place count as there despite
    // rounding: with a body radius of 0.5 the reach is 2, and up to 2.01 is accepted.
    float reach = ReachOfTarget() * 1.005f;
    return (target->Position() - mover->Position()).SquaredLength() <= reach * reach;
}

// Beyond the stage's edge nobody would ever arrive.
Vec3 SkillMover::PlaceBesideTarget() const {
    // The direction leads from the target to the unit, so it stops on the side it comes from.
    Vec3 away = (mover->Position() - target->Position()).Normalized();
    return Mover::ClampWorldPos(target->Position() + away * ReachOfTarget());
}

Vec3 SkillMover::PlaceBehindTarget() const {
    float distance = target->life->attr->attrCollider->radius + behindTarget;
    // Behind is along x alone: a target with a radius of 0.5 that looks right is approached 1.4 to
    // its left.
    bool looksRight = target->object->Rotation().Euler().y < 180;
    return Mover::ClampWorldPos(target->Position() + Vec3{looksRight ? -distance : distance, 0, 0});
}

void SkillMover::StartMove() {
    applyedTargets.clear();
    applyedResetCount = 0;
    remainDuringTick = 0;
    remainTargetResetTime = targetResetPeriod;
    createCount = 0;
    if (createType == CreateType::Start || (createType == CreateType::During && duringStartApply)) {
        skill->Create(0, skillMoverIdx, nullptr);
        // A blow thrown back may have ended the use.
        if (!enabled)
            return;
        // The creation at the start was number 0, so those of During go on with 1.
        createCount = createType == CreateType::During;
    }
    if (createType == CreateType::During)
        remainDuringTick = duringTick;

    // With nobody to run to, or already there, it arrives without moving. Speed and isMoving are
    // still untouched, so EndMove has nothing to undo. The state is cleared before Arrive because
    // a listener may start the next movement.
    if (type == Type::ToTarget && (!target || IsBesideTarget())) {
        remainStartTime = remainEndTime = 0;
        target = nullptr;
        Arrive();
        return;
    }
    SetFirstDestination();

    remainEndTime = endTime / haste;
    isMoving = true;
    // The speed is multiplied, not set, so that other factors on it survive; EndMove divides by
    // the same product, and haste and speedMod must not change in between.
    mover->MultiplySpeed(haste * speedMod);
    mover->SetEnable(true, !skill->animationName.empty());
    mover->isSkillMoving = true;
    for (const auto& sound : audioStarts)
        BattleView::PlaySound(*mover->object, sound);
    for (const auto& effect : durationEffects)
        effect->SetActive(true);
    eventStartMove(*this);
    // OnStep only handles an end time above 0, so one of 0 has to end here or isMoving would stay
    // set.
    if (remainEndTime == 0)
        CalcEnd();
}

void SkillMover::SetFirstDestination() {
    Vec3 position = mover->Position(), front = mover->object->Forward() * farAway;
    switch (type) {
        case Type::ToFront:
            mover->SetDestination(position + front);
            break;
        case Type::ToBack:
            mover->SetDestination(position - front);
            break;
        case Type::ToTargetPosition:
            mover->SetDestination(target ? target->Position() : position + front);
            break;
        case Type::ToTargetDirection:
            mover->SetDestination(
                position +
                (target ? (target->Position() - position).Normalized() * farAway : front));
            break;
        case Type::ToTarget:
        case Type::ToTargetTime:
        case Type::ToTargetBackTime:
            // Without a target only ToTargetTime runs straight ahead; the other two get no new
            // destination.
            if (target)
                FollowTarget();
            else if (type == Type::ToTargetTime)
                mover->SetDestination(position + front);
            break;
        case Type::RotateToTarget:
            break;
    }
}

void SkillMover::FollowTarget() {
    // A target that is gone leaves the last destination.
    if (!target)
        return;
    if (type == Type::ToTarget) {
        mover->SetDestination(PlaceBesideTarget());
    } else if (type == Type::ToTargetTime) {
        // Within reach it heads for its own position, which holds it there until the target moves
        // off or the time is up.
        mover->SetDestination(IsBesideTarget() ? mover->Position() : PlaceBesideTarget());
    } else if (type == Type::ToTargetBackTime) {
        if (!IsBehindTarget()) {
            mover->SetDestination(PlaceBehindTarget());
            // It rests once it was there, and the target may walk on.
            mover->SetEnable(true, !skill->animationName.empty());
        }
    }
}

bool SkillMover::IsBehindTarget() const {
    return target && (PlaceBehindTarget() - mover->Position()).SquaredLength() < arrivedBehind;
}

void SkillMover::Moving() {
    // Only straight movements get past this line, so During and Collision fire on the way only for
    // ToFront and ToBack.
    if (type != Type::ToFront && type != Type::ToBack) {
        FollowTarget();
        return;
    }
    constexpr float step = float(Clock::Step);
    if (createType == CreateType::During && remainDuringTick > 0) {
        remainDuringTick -= step;
        if (remainDuringTick <= 0) {
            Create();
            // Adding the interval keeps what the step ran over: -0.01 with an interval of 0.1
            // becomes 0.09, so the rhythm doesn't drift.
            remainDuringTick += duringTick;
        }
    }
    if (createType == CreateType::Collision && isMoving) {
        if (remainTargetResetTime > 0 && remainTargetResetTime < endless) {
            remainTargetResetTime -= step;
            if (remainTargetResetTime <= 0) {
                // From here on units that were hit before can be hit again.
                applyedTargets.clear();
                ++applyedResetCount;
                remainTargetResetTime += targetResetPeriod;
            }
        }
        Create();
    }
}

void SkillMover::CalcEnd() {
    // Behind a target that walks, the last step is always still to be made.
    if (type == Type::ToTargetBackTime && target) {
        Vec3 place = PlaceBehindTarget();
        // If the place is no further than one step of the present speed, the unit is put there, so
        // it counts as having arrived.
        float lastStep = mover->currentSpeed * mover->baseMulSpeed * float(Clock::Step);
        if ((place - mover->Position()).SquaredLength() <= lastStep * lastStep)
            mover->SetPosition(place, true);
    }
    // These have to reach their place; the others arrive wherever they are.
    bool failed = type == Type::ToTarget || (type == Type::ToTargetBackTime && !IsBehindTarget());
    // EndMove clears the target, after which IsBehindTarget would be false, so the outcome is
    // settled before it. A ToTarget that gets here has run out of time, as its arrival comes
    // through OnArrive.
    EndMove();
    if (failed)
        skill->CancelSkill(false);
    else
        Arrive();
}

void SkillMover::OnArrive(Mover&) {
    // The Mover reports arrivals of any movement, so this one reacts only while it is under way.
    // The other types go on until their time is up.
    if (type != Type::ToTarget || !enabled || !isMoving)
        return;
    EndMove();
    Arrive();
}

void SkillMover::Arrive() {
    // Creations come after the event, which may have sent the next mover on its way already.
    eventTargetArrive(*this);
    if (createType == CreateType::Arrive)
        Create();
    createCount = 0;
    remainDuringTick = duringTick;
    applyedTargets.clear();
    applyedResetCount = 0;
}

void SkillMover::EndMove() {
    // CalcEnd, OnArrive and OnDisabled can all lead here for the same movement; without this test
    // the speed would be divided twice.
    if (!isMoving)
        return;
    isMoving = false;
    mover->DivideSpeed(speedMod * haste);
    // The unit walks on if it is alive and move input is being given. Only when it comes to rest
    // is eventEndMove sent.
    mover->enabled = mover->ownerAttr->isMoveInput && !mover->life->IsDead();
    target = nullptr;
    remainStartTime = remainEndTime = 0;
    for (const auto& effect : durationEffects)
        effect->SetActive(false);
    applyedTargets.clear();
    if (!mover->enabled)
        eventEndMove(*this);
    // Cleared last, so listeners of eventEndMove still find it set.
    mover->isSkillMoving = false;
}
