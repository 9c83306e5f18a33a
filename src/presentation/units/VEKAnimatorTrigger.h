#pragma once

#include <string>

#include "core/present/EffectAnimations.h"
#include "engine/anim/Animator.h"

class AttributeContainer;
class Forcer;
class Life;
class Mover;
class Skill;
struct SkillUseInfo;

// Sits on a unit's body, a child of the unit, and turns what happens to the unit into movement:
// walking, skills, blows, stuns, death. It keeps no state of the game.
class VEKAnimatorTrigger : public Component {
    COMPONENT(VEKAnimatorTrigger, Component, animator)
    REQUIRED(animator)

    // Between the end of a monster's death and its fall into the ground.
    static constexpr float FallDownDelay = 5;

    Ref<Animator> animator;
    std::string idle = "Idle";
    std::string currentAniName;
    TweenVnExtension::Renderers allRenderers;  // of the body
    bool hasAnimatorHasParameter_Damaged = false;
    Ref<AttributeContainer> attr;
    bool isDead = false;
    bool isDeadAniEnd = false;
    float moveSpeed = 0;

    void SetCurrentAniSpeed(float speed);

    void SetMoving(float speed);
    void AnimationRebind();
    void PlayAnimation(const std::string& animationName);

    void OnReset();
    void OnStartMove(Mover&) { SetMoving(1); }
    void OnEndMove(Mover&) { SetMoving(0); }
    void OnStartSkill(Skill& skill);
    void OnCompleteSkill(Skill&);
    void OnDamagedSkill(SceneObject* creator, SceneObject* target, SkillUseInfo& use);
    void OnHarmfulHittedSkill(SceneObject* creator, SceneObject* target, SkillUseInfo& use);
    void OnDie(Life&);
    void OnResurrect(Life&);
    void OnStartKnockBack(Forcer&) { PlayAnimation("KnockBack"); }
    void OnEndKnockBack(Forcer&) { RebindUnlessDead(); }
    void OnStartStun(Forcer&) { PlayAnimation("Stun"); }
    void OnEndStun(Forcer&) { RebindUnlessDead(); }
    void OnStartStiff(Forcer&) { SetDamaged(true); }
    void OnEndStiff(Forcer&) { SetDamaged(false); }

    void OnCreated() override;
    void OnFirstRun() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    float CurrentAniSpeed() const { return _currentAniSpeed; }

private:
    template <class Use>
    void ForEachSubscription(Use&& use);
    bool DrivesUnit() const;
    void RebindUnlessDead();
    void SetDamaged(bool damaged);
    void OnDeadAnimationEnd();
    void LieDown();
    void Recoil();
    void StandUp();

    float _targetAniSpeed = 1;  // of the skill that runs, else 1
    float _currentAniSpeed = 1;
    float _oriParentY = 0;
    double flashedAt = -1;
    Tween _deathDealayCallTween, _harmfulHittedTween, _shakeTween, _lieDownTween, _recoilTween;
};
