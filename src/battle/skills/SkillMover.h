/*
 * Holds the settings, running state and events of one movement within a skill. Init gives it an
 * index, a target and a haste for each use, and OnStep then counts down the wait and the duration.
 * Disabling the component ends a running movement through EndMove, so its speed factor doesn't
 * stay on the unit.
 */
#pragma once

#include <limits>
#include <string>
#include <vector>

#include "battle/skills/SectorEntity.h"

class Skill;

// One stretch of a skill that moves its unit: a dash, a leap, a jump behind the target.
class SkillMover : public Component {
    COMPONENT(SkillMover, Component, audioStarts, durationEffects, createType, type, speedMod,
              startTime, endTime, loopAnimation, duringTick, duringStartApply, targetResetPeriod)
    ENUM_MEMBER(Type, ToFront, ToBack, ToTarget, ToTargetTime, ToTargetPosition, ToTargetDirection,
                ToTargetBackTime, RotateToTarget)
    // When it fires the skill's creators.
    ENUM_MEMBER(CreateType, Arrive, Start, During, Collision, None)
    static constexpr float endless = std::numeric_limits<float>::infinity();

    std::vector<std::string> audioStarts;           // sounds
    std::vector<Ref<SceneObject>> durationEffects;  // shown while it moves
    CreateType createType = CreateType::Arrive;
    Type type = Type::ToFront;
    // Multiplied with haste onto the mover's speed.
    float speedMod = 1;
    float startTime = 0;
    // Divided by haste like startTime; at 0 the movement ends in the call that starts it.
    float endTime = endless;
    bool loopAnimation = false;
    // Time between creations of During, not shortened by haste.
    float duringTick = 0;
    bool duringStartApply = false;
    float targetResetPeriod = endless;  // until a Collision may hit the same unit again

    // Handed to Skill::Create for Collision only.
    EntityList applyedTargets;
    int applyedResetCount = 0;
    Ref<Mover> mover;
    float remainStartTime = 0;
    float remainEndTime = 0;
    Ref<SectorEntity> target;
    Ref<Skill> skill;
    bool isMoving = false;
    float remainDuringTick = 0;
    float remainTargetResetTime = 0;
    // Number of the next creation, passed to Skill::Create as its index.
    int createCount = 0;
    int skillMoverIdx = 0;
    // Divides the times, so Init must set it above 0 before the movement starts.
    float haste = 0;

    Event<SkillMover&> eventStartMove;
    // Sent before the creations of Arrive.
    Event<SkillMover&> eventTargetArrive;
    Event<SkillMover&> eventEndMove;

    void Init(int idx, SectorEntity* moveTarget, float useHaste);
    void EndMove();

    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override;
    void OnDisabled() override { EndMove(); }

private:
    void StartMove();
    void Moving();
    void CalcEnd();
    void Arrive();
    void OnArrive(Mover&);
    void Create();
    void SetFirstDestination();
    void FollowTarget();
    float ReachOfTarget() const;
    bool IsBesideTarget() const;
    bool IsBehindTarget() const;
    Vec3 PlaceBesideTarget() const;
    Vec3 PlaceBehindTarget() const;
};
