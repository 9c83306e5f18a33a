#pragma once

#include "core/present/EffectAnimations.h"
#include "engine/anim/Animator.h"

class AttributeContainer;
class Forcer;
class Life;
class Mover;
class Skill;
struct SkillUseInfo;

// Drives a body whose animator goes by numbers: a trigger number with one common trigger, an
// action number, and the weapons in both hands.
class AnimatorControllerForSuper : public Component {
    COMPONENT(AnimatorControllerForSuper, Component, relax, animatorWeapon, weaponSide, leftWeapon,
              rightWeapon, weaponSwitch)

    bool relax = false;                     // stands unarmed
    int animatorWeapon = 0;                 // -1 relaxed, 0 unarmed, above an armed set
    int weaponSide = -1;                    // -1 as it was, 0 none, 1 left, 2 right, 3 both
    int leftWeapon = -1, rightWeapon = -1;  // -1 as it was, 0 unarmed
    int weaponSwitch = -2;                  // -2 as it was

    Ref<Animator> animator;
    Ref<AttributeContainer> ownerAttr;
    TweenVnExtension::Renderers allRenderers;
    bool isDead = false;
    float moveSpeed = 0;

    void SetMoving(float speed);
    void AnimationRebind();
    void PlayDead();

    void OnCreated() override;
    void OnFirstRun() override;
    void OnDestroyed() override;

private:
    enum Rig { getHit = 12, unsheathe = 16, death = 20, instantSwitch = 25, knockBack = 26 };
    void Fire(int trigger);
    void FireAction(int trigger, int action);
    void SetWeapons(int weapon, int change, int left, int right, int side);
    void SetUpWeapons();

    template <class Use>
    void ForEachSubscription(Use&& use);
    void OnStartMove(Mover&) { SetMoving(1); }
    void OnEndMove(Mover&) { SetMoving(0); }
    void OnStartSkill(Skill& skill);
    void OnChangeSkillAniNum(Skill& skill, int trigger, int action, bool loop);
    void OnEndSkill(Skill& skill);
    void OnDamagedSkill(SceneObject*, SceneObject*, SkillUseInfo&);
    void OnDie(Life&) { PlayDead(); }
    void OnResurrect(Life&);
    void OnStartKnockBack(Forcer&) { Fire(knockBack); }
    void OnEndKnockBack(Forcer&);
    void OnStartStun(Forcer&);
    void OnEndStun(Forcer&);
    void OnStartStiff(Forcer&);
};
