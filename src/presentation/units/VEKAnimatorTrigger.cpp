/*
 * Drives a unit's animator, with its effects, from the events of the parent's AttributeContainer.
 * While enabled it is subscribed to movement, skills, life and forces, and isDead closes most of
 * these paths once the unit has died. A dead monster goes on in steps: OnLateFrame sees the death
 * clip end, OnDeadAnimationEnd darkens and flattens the body, and a timer later lets it sink.
 * OnEnabled, OnReset and OnResurrect bring it back, and each must call StandUp while isDeadAniEnd
 * still tells what has to be undone.
 */
#include "presentation/units/VEKAnimatorTrigger.h"

#include "battle/BattleView.h"
#include "battle/skills/Skill.h"
#include "battle/units/Effect.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/present/TweenBehaviourExtension.h"
#include "engine/world/FigureRenderer.h"
#include "player/AttributeContainer.h"
#include "presentation/BattleSights.h"
#include "presentation/view/VfxUtil.h"

REGISTER_COMPONENT(VEKAnimatorTrigger)

namespace {
constexpr float blend = 0.08f;       // seconds in which a body finds into its next movement
constexpr float deathSpeed = 1.35f;  // a toy that falls leaves the field to those who still fight
constexpr float lieDownSeconds = 0.6f, lyingFlatness = 0.65f, lyingAlpha = 0.4f;
constexpr float ordinaryRadius = 0.6f;  // of what leaves a puff of plain size
// Under many blows a body still shows its own colours, heroes above all.
constexpr double flashPause = 0.3, heroFlashPause = 0.9;

// The plain blow of a unit, by the names that its object may bear.
bool IsPlainBlow(const SkillUseInfo& use) {
    return use.rangeType == RangeType::Melee &&
           (use.skillName == "Attack" || use.skillName == "Basic");
}
}  // namespace

// Leaves _targetAniSpeed alone, so that a body halted by a blow can find back to the speed of its
// skill.
void VEKAnimatorTrigger::SetCurrentAniSpeed(float speed) {
    _currentAniSpeed = speed;
    if (animator)
        animator->speed = speed;
}

// Guards ForEachSubscription, which uses attr and its mover without a check of its own; skillUser,
// life and forcer may be missing.
bool VEKAnimatorTrigger::DrivesUnit() const { return object->Parent() && attr && attr->mover; }

void VEKAnimatorTrigger::OnCreated() {
    SceneObject* parent = object->Parent();
    attr = parent ? parent->GetComponent<AttributeContainer>() : nullptr;
    allRenderers = VfxUtil::TakeRenderers(object);
    // Asked once, so that SetDamaged can pass over animators without this parameter.
    hasAnimatorHasParameter_Damaged = animator->HasParameter("Damaged");
    if (parent)
        _oriParentY = parent->LocalPosition().y;
}

// Reads the height again, as the parent may have been moved since creation; StandUp compares with
// it and restores it.
void VEKAnimatorTrigger::OnFirstRun() {
    if (object->Parent())
        _oriParentY = object->Parent()->LocalPosition().y;
}

template <class Use>
void VEKAnimatorTrigger::ForEachSubscription(Use&& use) {
    using Self = VEKAnimatorTrigger;
    use(attr->eventReset, &Self::OnReset);
    use(attr->mover->eventStart, &Self::OnStartMove);
    use(attr->mover->eventEnd, &Self::OnEndMove);
    if (SkillUser* skills = attr->skillUser) {
        use(skills->eventStartSkill, &Self::OnStartSkill);
        use(skills->eventCompleteSkill, &Self::OnCompleteSkill);
        use(skills->eventDamagedSkill, &Self::OnDamagedSkill);
        use(skills->eventHarmfulHittedSkill, &Self::OnHarmfulHittedSkill);
    }
    if (Life* life = attr->life) {
        use(life->eventDie, &Self::OnDie);
        use(life->eventResurrect, &Self::OnResurrect);
    }
    if (Forcer* forcer = attr->forcer) {
        use(forcer->eventStartKnockBack, &Self::OnStartKnockBack);
        use(forcer->eventEndKnockBack, &Self::OnEndKnockBack);
        use(forcer->eventStartStun, &Self::OnStartStun);
        use(forcer->eventEndStun, &Self::OnEndStun);
        use(forcer->eventStartStiff, &Self::OnStartStiff);
        use(forcer->eventEndStiff, &Self::OnEndStiff);
    }
}

void VEKAnimatorTrigger::OnEnabled() {
    if (!DrivesUnit())
        return;
    ForEachSubscription([this](auto& event, auto handler) { event.Add(this, handler); });
    animator->enabled = true;
    _targetAniSpeed = 1;
    animator->speed = 1;
    // Has to come before the flags are cleared: with isDeadAniEnd already false, StandUp would
    // leave the body flat and its lie-down tween running.
    StandUp();
    isDead = isDeadAniEnd = false;
    VfxUtil::ResetEffects(object, allRenderers);
}

void VEKAnimatorTrigger::OnDisabled() {
    // These three act on the body itself, so they are stopped even where no unit is driven and the
    // method returns early.
    _harmfulHittedTween.Kill(true);
    _shakeTween.Kill(true);
    _recoilTween.Kill(true);
    if (!DrivesUnit())
        return;
    ForEachSubscription([this](auto& event, auto handler) { event.Remove(this, handler); });
    // Called by hand, since the subscription to eventReset has just been removed.
    OnReset();
    VfxUtil::ResetEffects(object, allRenderers);
}

void VEKAnimatorTrigger::OnDestroyed() {
    VfxUtil::ReleaseRenderers(allRenderers);
    attr = nullptr;
}

void VEKAnimatorTrigger::StandUp() {
    SceneObject* parent = object->Parent();
    if (!parent)
        return;
    Tweens::Kill(parent);
    // Only a body whose death clip has ended has begun to lie down, so the others skip this work.
    if (isDeadAniEnd) {
        _lieDownTween.Kill();
        VfxUtil::ResetEffects(object, allRenderers);
        if (auto* figure = GetComponent<FigureRenderer>())
            figure->flatness = 0;
    }
    Vec3 place = parent->LocalPosition();
    if (place.y != _oriParentY)
        parent->SetLocalPosition({place.x, _oriParentY, place.z});
}

// The dead are refused here, which is why OnDie and OnReset write "Moving" to the animator
// themselves.
void VEKAnimatorTrigger::SetMoving(float speed) {
    if (isDead)
        return;
    moveSpeed = speed;
    animator->SetBool("Moving", speed > 0);
}

void VEKAnimatorTrigger::AnimationRebind() {
    animator->Rebind(blend);
    // A unit that is still walking gets its "Moving" set again after the rebind, or it could slide
    // along in its idle pose.
    if (moveSpeed > 0)
        SetMoving(moveSpeed);
}

void VEKAnimatorTrigger::RebindUnlessDead() {
    if (!isDead)
        AnimationRebind();
}

void VEKAnimatorTrigger::PlayAnimation(const std::string& animationName) {
    if (isDead)
        return;
    animator->Play(animationName, 0, blend);
    currentAniName = animationName;
}

void VEKAnimatorTrigger::SetDamaged(bool damaged) {
    if (!isDead && hasAnimatorHasParameter_Damaged)
        animator->SetBool("Damaged", damaged);
}

void VEKAnimatorTrigger::OnStartSkill(Skill& skill) {
    if (!skill.animationName.empty()) {
        if (skill.animationName == "RollFront")
            AnimationRebind();
        animator->SetTrigger(skill.animationName);
    }
    // Haste sets the pace of the whole skill: at 1.5 the animator runs half as fast again until
    // OnCompleteSkill sets it back to 1. The value is also kept as the goal for a body halted by a
    // blow.
    _targetAniSpeed = skill.skillUseInfo.haste;
    animator->speed = _targetAniSpeed;
}

void VEKAnimatorTrigger::OnCompleteSkill(Skill&) {
    _targetAniSpeed = 1;
    animator->speed = 1;
}

void VEKAnimatorTrigger::OnDamagedSkill(SceneObject*, SceneObject*, SkillUseInfo& use) {
    // Limits flash and recoil, not the shake. After a flash at 0 s, a unit of another team hit at
    // 0.2 s and 0.35 s flashes again at 0.35 s; one of team 0 waits until 0.9 s have passed.
    if (Clock::GameTime() - flashedAt >=
        (attr && attr->teamIdx == 0 ? heroFlashPause : flashPause)) {
        flashedAt = Clock::GameTime();
        VfxUtil::ShowDamagedSkillEffect(object, allRenderers, 0.1f, true);
        Recoil();
    }
    _shakeTween = VfxUtil::MakeShakeEffect(_shakeTween, false, use.isCritical);
}

// The big ones hardly give way.
void VEKAnimatorTrigger::Recoil() {
    Ref<FigureRenderer> figure = GetComponent<FigureRenderer>();
    if (!figure || isDead)
        return;
    // The old recoil must go first, or two tweens would write the same tilt. The tilt then jumps
    // to its full value and eases back to 0.
    _recoilTween.Kill();
    figure->tilt = BattleSights::IsBoss(*attr) ? 3 : 13;
    _recoilTween =
        Tween::To([figure] { return figure->tilt; }, [figure](float tilt) { figure->tilt = tilt; },
                  0.0f, 0.22f, ClockKind::game)
            .SetEase(Ease::OutQuad)
            .SetTarget(this);
}

// Halts the animation on a plain melee blow and lets it recover in 0.4 s. InExpo holds it nearly
// still at first: after 0.2 s the speed is about 0.03, after 0.36 s about 0.5. At the end it takes
// the target speed, so a hasted skill goes on at 1.5 and not at 1.
void VEKAnimatorTrigger::OnHarmfulHittedSkill(SceneObject*, SceneObject*, SkillUseInfo& use) {
    // The big ones don't stop for a blow; under many they would never move.
    if (isDead || !IsPlainBlow(use) || (attr && BattleSights::IsBoss(*attr)))
        return;
    SetCurrentAniSpeed(0);
    _harmfulHittedTween.Kill(true);
    _harmfulHittedTween =
        Tween::To([this] { return _currentAniSpeed; },
                  [this](float speed) { SetCurrentAniSpeed(speed); }, 1.0f, 0.4f, ClockKind::game)
            .SetEase(Ease::InExpo)
            .SetTarget(this)
            .OnComplete([this] { SetCurrentAniSpeed(_targetAniSpeed); });
}

void VEKAnimatorTrigger::OnDie(Life&) {
    // Set before the rebind, so that the SetMoving inside it does nothing and the dead don't walk
    // on.
    isDead = true;
    // A recovery from a blow still under way would go on writing the animator's speed and override
    // the one set below.
    _harmfulHittedTween.Kill(true);
    AnimationRebind();
    animator->SetBool("Moving", false);
    animator->SetTrigger("DeathTrigger");
    // Heroes and bosses keep their speed; for other monsters a death clip of one second takes
    // about 0.74 s.
    if (attr && attr->isMonster && !BattleSights::IsBoss(*attr))
        animator->speed = deathSpeed;
}

void VEKAnimatorTrigger::OnResurrect(Life&) {
    // It may lie darkened in the ground already.
    if (isDeadAniEnd) {
        // The timer is stopped first, or it would sink the body after it has risen.
        _deathDealayCallTween.Kill();
        StandUp();
    }
    // Cleared before the rebind, because SetMoving inside it refuses the dead.
    isDead = isDeadAniEnd = false;
    AnimationRebind();
    currentAniName = idle;
}

void VEKAnimatorTrigger::OnLateFrame() {
    // The place of a unit is that of its parent, so any offset the body has gathered is taken back
    // each frame.
    if (object->LocalPosition() != Vec3())
        object->SetLocalPosition({});
    // Runs once per death, as OnDeadAnimationEnd sets isDeadAniEnd. Dead heroes don't pass this
    // test, so they neither darken nor sink this way.
    if (isDead && !isDeadAniEnd && attr && attr->isMonster && animator->NormalizedTime() >= 1)
        OnDeadAnimationEnd();
}

void VEKAnimatorTrigger::OnDeadAnimationEnd() {
    isDeadAniEnd = true;
    VfxUtil::ShowDarkenEffect(object, allRenderers);
    LieDown();
    _deathDealayCallTween = DelayCallTween(this, FallDownDelay, ClockKind::game, [this] {
        // Checked again because the delay leaves time for the unit to lose its parent or its
        // parts.
        if (!DrivesUnit())
            return;
        VfxUtil::ShowFallDownEffect(object->Parent());
        // The ground does not hide a stain that sinks.
        TweenVnExtension::ShowAniAlphaAmount(object, allRenderers, 0, 0.8f, Ease::InQuad);
    });
}

// In a puff of dust it becomes a dark stain on the ground, so that a field full of them hides
// nobody who still fights. A boss's fire goes out.
void VEKAnimatorTrigger::LieDown() {
    Ref<FigureRenderer> figure = GetComponent<FigureRenderer>();
    // Only the figure stays faintly visible, at 0.4; whatever else is drawn with it fades out
    // completely.
    for (Drawable* renderer : allRenderers)
        TweenVnExtension::ShowAniAlphaAmount(
            object, {renderer}, renderer == figure ? lyingAlpha : 0, lieDownSeconds, Ease::OutQuad);
    if (!figure)
        return;
    _lieDownTween = Tween::To([figure] { return figure->flatness; },
                              [figure](float flatness) { figure->flatness = flatness; },
                              lyingFlatness, lieDownSeconds, ClockKind::game)
                        .SetEase(Ease::OutQuad)
                        .SetTarget(this);
    if (!BattleView::fxOn)
        return;
    Effect& puff = VfxUtil::ShowEffect("fx/puff", attr->Position());
    // The puff grows with the body: a radius of 0.9 gives 0.9 / 0.6 = 1.5 times the plain size.
    puff.object->SetLocalScale(Vec3{1, 1, 1} * (figure->GetFigure().radius / ordinaryRadius));
}

void VEKAnimatorTrigger::OnReset() {
    AnimationRebind();
    animator->SetBool("Moving", false);
    // Timer first, then StandUp, then the flags: a later sinking would spoil the upright body, and
    // StandUp still needs isDeadAniEnd.
    _deathDealayCallTween.Kill(true);
    StandUp();
    isDead = isDeadAniEnd = false;
}
