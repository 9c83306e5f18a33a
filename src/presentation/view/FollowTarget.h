/*
 * Holds the settings and the steps of a follower that can be tuned while it runs, since the
 * settings are read again on each pass. Place, turn and size have their own switch, mode and
 * speed; the limits on distance and the anchor concern the place alone. The static smoothing
 * functions keep nothing between calls, so the spring's velocity lives in the object and is handed
 * to them by reference.
 */
#pragma once

#include "engine/scene/SceneObject.h"

class AttributeContainer;

// Keeps its object on a target: place, turn and size, each at once or smoothly. The target is the
// party's leader, whoever that becomes.
class FollowTarget : public Component {
    COMPONENT(FollowTarget, Component, FollowPosition, FollowPositionX, FollowPositionY,
              FollowPositionZ, PositionSpace, FollowRotation, FollowScale, FollowScaleFactor,
              Target, Offset, AddInitialDistanceXToXOffset, AddInitialDistanceYToYOffset,
              AddInitialDistanceZToZOffset, InterpolatePosition, FollowPositionMode,
              FollowPositionSpeed, PositionSpringDamping, PositionSpringFrequency,
              InterpolateRotation, FollowRotationMode, FollowRotationSpeed, InterpolateScale,
              FollowScaleMode, FollowScaleSpeed, UpdateMode, UseMinimumDistanceBeforeFollow,
              MinimumDistanceBeforeFollow, UseMaximumDistance, MaximumDistance,
              AnchorToInitialPosition, MaxDistanceToAnchor)
    ENUM_MEMBER(PositionSpaces, World, Local)
    ENUM_MEMBER(FollowModes, RegularLerp, MMLerp, MMSpring)
    ENUM_MEMBER(UpdateModes, Update, FixedUpdate, LateUpdate)

    bool FollowPosition = true;
    // An axis that is switched off keeps its coordinate from the starting place.
    bool FollowPositionX = true, FollowPositionY = true, FollowPositionZ = true;
    PositionSpaces PositionSpace = PositionSpaces::World;
    bool FollowRotation = true;
    bool FollowScale = true;
    float FollowScaleFactor = 1;
    // May be null, in which case the follow steps do nothing; a change of leader replaces it.
    Ref<SceneObject> Target;
    // Added along fixed axes, so it doesn't turn with the target.
    Vec3 Offset;
    // The distance at the start becomes that part of the offset.
    bool AddInitialDistanceXToXOffset = false, AddInitialDistanceYToYOffset = false,
         AddInitialDistanceZToZOffset = false;
    bool InterpolatePosition = true;
    // MMSpring has a meaning for the place alone; for turn and size it works like MMLerp.
    FollowModes FollowPositionMode = FollowModes::MMLerp;
    // RegularLerp multiplies it by the frame time instead: 10 covers a sixth of the way in 1/60 s.
    // MMLerp limits it to 0..1, so there 10 covers the whole way at once.
    float FollowPositionSpeed = 10;  // of MMLerp: the share of the way covered in 1/60 s
    // A damping below 1 lets the object swing past the target before it settles; the frequency is
    // in swings a second.
    float PositionSpringDamping = 0.3f, PositionSpringFrequency = 3;
    bool InterpolateRotation = true;
    FollowModes FollowRotationMode = FollowModes::MMLerp;
    float FollowRotationSpeed = 10;
    bool InterpolateScale = true;
    FollowModes FollowScaleMode = FollowModes::MMLerp;
    float FollowScaleSpeed = 10;
    UpdateModes UpdateMode = UpdateModes::Update;
    bool UseMinimumDistanceBeforeFollow = false;
    // A step that would end nearer than this isn't shortened but left out. The spring ignores both
    // distance limits.
    float MinimumDistanceBeforeFollow = 1;
    bool UseMaximumDistance = false;
    float MaximumDistance = 1;
    bool AnchorToInitialPosition = false;
    float MaxDistanceToAnchor = 1;

    bool localSpace() const { return PositionSpace == PositionSpaces::Local; }
    void OnChangeLeader(AttributeContainer& attr);

    virtual void Initialization();
    // Stops the place alone; turn and size go on following their own switches.
    virtual void StopFollowing() { FollowPosition = false; }
    virtual void StartFollowing();
    virtual void SetInitialPosition();
    virtual void SetOffset();
    virtual void FollowTargetPosition();
    // Gets the distance to the wanted place and the planned step, and returns the step to make.
    virtual float ApplyMinMaxDistancing(float distance, float moved) const;
    virtual void FollowTargetRotation();
    virtual void FollowTargetScale();

    void OnFirstRun() override;
    void OnStep() override;
    void OnFrame() override;
    void OnLateFrame() override;

    // Smoothing that doesn't depend on the frame rate.
    static float LerpRate(float rate, float dt);  // the share of the way that is left
    // Returns the value unchanged when dt is 0, so a paused game holds still.
    static float Lerp(float value, float target, float rate, float dt);
    static Vec3 Lerp(Vec3 value, Vec3 target, float rate, float dt);
    static Quat Lerp(Quat value, Quat target, float rate, float dt);
    static float SpringVelocity(float current, float target, float velocity, float damping,
                                float frequency, float dt);
    // Changes current and velocity in place; the caller must hand in the same velocity next time,
    // or the spring starts from rest.
    static void Spring(Vec3& current, Vec3 target, Vec3& velocity, float damping, float frequency,
                       float speed, float dt);

    // --- no caller in the game yet
    void ChangeFollowTarget(SceneObject* newTarget) { Target = newTarget; }

private:
    void Follow();
    // Needs a target; the caller tests for it.
    Vec3 Wanted() const;
    void Write(Vec3 position);

    Vec3 _velocity, _initialPosition;
    Quat _initialRotation;
};
