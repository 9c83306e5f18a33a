/*
 * Turns the events of the parent unit into animator parameters: its moves, skills, death,
 * knockback and stun each end in a handler here. Most handlers rebind the animator first and then
 * fire a numbered trigger. The weapon fields and moveSpeed are kept here so that AnimationRebind
 * can write them again, and isDead keeps most handlers from disturbing the death animation.
 */
#include "presentation/units/AnimatorControllerForSuper.h"

#include "battle/skills/Skill.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"
#include "presentation/view/VfxUtil.h"

REGISTER_COMPONENT(AnimatorControllerForSuper)

void AnimatorControllerForSuper::Fire(int trigger) {
    // The number has to be in place before the trigger that goes with it is set.
    animator->SetInteger("TriggerNumber", trigger);
    animator->SetTrigger("Trigger");
}

void AnimatorControllerForSuper::FireAction(int trigger, int action) {
    animator->SetInteger("Action", action);
    Fire(trigger);
}

// The weapon is written each time; the other values have a mark for "leave as it is", which is -2
// for the switch and -1 for the rest. A switch of -1 is therefore written.
void AnimatorControllerForSuper::SetWeapons(int weapon, int change, int left, int right, int side) {
    animator->SetInteger("Weapon", weapon);
    if (change != -2)
        animator->SetInteger("WeaponSwitch", change);
    if (left != -1)
        animator->SetInteger("LeftWeapon", left);
    if (right != -1)
        animator->SetInteger("RightWeapon", right);
    if (side != -1)
        animator->SetInteger("Side", side);
}

// Also runs when the unit is reset. At rest it writes weapon -1 and zeros instead of the
// configured set.
void AnimatorControllerForSuper::SetUpWeapons() {
    if (relax)
        SetWeapons(-1, 0, 0, 0, 0);
    else
        SetWeapons(animatorWeapon, weaponSwitch, leftWeapon, rightWeapon, weaponSide);
    Fire(relax ? instantSwitch : unsheathe);
}

void AnimatorControllerForSuper::OnCreated() {
    animator = GetComponent<Animator>();
    allRenderers = VfxUtil::TakeRenderers(object);
}

// One list serves both Add and Remove, so an event entered here is also let go on destruction.
// Parts that the unit lacks are skipped.
template <class Use>
void AnimatorControllerForSuper::ForEachSubscription(Use&& use) {
    using Self = AnimatorControllerForSuper;
    use(ownerAttr->eventReset, &Self::SetUpWeapons);
    if (Mover* mover = ownerAttr->mover) {
        use(mover->eventStart, &Self::OnStartMove);
        use(mover->eventEnd, &Self::OnEndMove);
    }
    if (SkillUser* skills = ownerAttr->skillUser) {
        use(skills->eventStartSkill, &Self::OnStartSkill);
        use(skills->eventChangeSkillAniNum, &Self::OnChangeSkillAniNum);
        use(skills->eventEndRecoverSkill, &Self::OnEndSkill);
        use(skills->eventCompleteSkill, &Self::OnEndSkill);
        use(skills->eventDamagedSkill, &Self::OnDamagedSkill);
    }
    if (Life* life = ownerAttr->life) {
        use(life->eventDie, &Self::OnDie);
        use(life->eventResurrect, &Self::OnResurrect);
    }
    if (Forcer* forcer = ownerAttr->forcer) {
        use(forcer->eventStartKnockBack, &Self::OnStartKnockBack);
        use(forcer->eventEndKnockBack, &Self::OnEndKnockBack);
        use(forcer->eventStartStun, &Self::OnStartStun);
        use(forcer->eventEndStun, &Self::OnEndStun);
        use(forcer->eventStartStiff, &Self::OnStartStiff);
    }
}

// Without a parent unit nothing is subscribed, but the weapons are still set up.
void AnimatorControllerForSuper::OnFirstRun() {
    if (SceneObject* unit = object->Parent())
        ownerAttr = unit->GetComponent<AttributeContainer>();
    if (ownerAttr)
        ForEachSubscription([this](auto& event, auto handler) { event.Add(this, handler); });
    SetUpWeapons();
}

void AnimatorControllerForSuper::OnDestroyed() {
    VfxUtil::ReleaseRenderers(allRenderers);
    if (ownerAttr)
        ForEachSubscription([this](auto& event, auto handler) { event.Remove(this, handler); });
}

void AnimatorControllerForSuper::SetMoving(float speed) {
    if (isDead)
        return;
    moveSpeed = speed;
    animator->SetFloat("Velocity Z", speed);
    animator->SetBool("Moving", speed > 0);
}

// The weapons and a running move are written again after the rebind. Callers fire their trigger
// after this call, so that the rebind can't discard it.
void AnimatorControllerForSuper::AnimationRebind() {
    animator->Rebind();
    SetWeapons(animatorWeapon, weaponSwitch, leftWeapon, rightWeapon, weaponSide);
    if (moveSpeed > 0)
        SetMoving(moveSpeed);
}

void AnimatorControllerForSuper::PlayDead() {
    // Set before the rebind, because SetMoving then refuses to bring the walk back.
    isDead = true;
    // A skill cut short by death may have left its haste here, and OnEndSkill does nothing for the
    // dead.
    animator->speed = 1;
    AnimationRebind();
    Fire(death);
}

void AnimatorControllerForSuper::OnResurrect(Life&) {
    // Cleared first, so that the rebind can restore a move.
    isDead = false;
    AnimationRebind();
}

void AnimatorControllerForSuper::OnStartSkill(Skill& skill) {
    // A skill that carries its caster tells each movement on its own.
    if (isDead || skill.isMovingSkill())
        return;
    // Only a skill without an animation name goes by trigger and action number. Its haste stays as
    // the animator's speed until OnEndSkill sets 1 again; the effect of a special skill is shown
    // in either case.
    if (skill.animationName.empty()) {
        AnimationRebind();
        FireAction(skill.animatorTrigger, skill.animationNum);
        animator->speed = skill.skillUseInfo.haste;
    }
    if (skill.type == Skill::Type::Special)
        VfxUtil::ShowSpecialSkillEffect(ownerAttr->object, allRenderers, 0.6f, true);
}

void AnimatorControllerForSuper::OnChangeSkillAniNum(Skill&, int trigger, int action, bool) {
    if (isDead)
        return;
    animator->SetFloat("Velocity Z", 0);
    animator->SetBool("Moving", false);
    AnimationRebind();
    FireAction(trigger, action);
}

void AnimatorControllerForSuper::OnEndSkill(Skill& skill) {
    if (isDead)
        return;
    // An end trigger of 0 means that the skill has none.
    if (skill.endTrigger != 0)
        Fire(skill.endTrigger);
    animator->speed = 1;
}

void AnimatorControllerForSuper::OnDamagedSkill(SceneObject*, SceneObject*, SkillUseInfo&) {
    VfxUtil::ShowDamagedSkillEffect(object, allRenderers, 0.1f, true);
}

// A rebind would break off the death animation, so the dead are left out.
void AnimatorControllerForSuper::OnEndKnockBack(Forcer&) {
    if (!isDead)
        AnimationRebind();
}

void AnimatorControllerForSuper::OnStartStun(Forcer&) {
    Fire(getHit);
    animator->SetBool("Stunned", true);
}

// The flag is cleared for the dead too; only the rebind is kept from them.
void AnimatorControllerForSuper::OnEndStun(Forcer&) {
    animator->SetBool("Stunned", false);
    if (!isDead)
        AnimationRebind();
}

// Stiffness has no flag to clear later, unlike a stun: it is one hit reaction.
void AnimatorControllerForSuper::OnStartStiff(Forcer&) {
    if (!isDead)
        Fire(getHit);
}
