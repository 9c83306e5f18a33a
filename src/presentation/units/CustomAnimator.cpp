/*
 * Turns events of the parent unit into one of five clips. OnEnabled and OnDisabled run through the
 * same list of subscriptions, once to add and once to remove, and both put the body back to its
 * upright state. Most handlers go through PlayAnimation, which refuses while "Dead" is current;
 * OnResurrect calls CrossFade directly to get past that.
 */
#include "presentation/units/CustomAnimator.h"

#include "battle/skills/SkillUseInfo.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/present/TweenBehaviourExtension.h"
#include "presentation/view/VfxUtil.h"

REGISTER_COMPONENT(CustomAnimator)

namespace {
constexpr float crossFade = 0.01f, darkenDelay = 1, fallDelay = 5;
}

void CustomAnimator::OnCreated() {
    // Each clip that the animator has adds one, so a body without "Damage" counts 4.
    for (const char* clip : {"Wait", "Walk", "Attack", "Damage", "Dead"})
        animationCount += _animation->HasState(clip);
    allRenderers = VfxUtil::TakeRenderers(object);
    if (object->Parent())
        _oriParentY = object->Parent()->LocalPosition().y;
}

// The height is read again here because the parent may have been moved since OnCreated; StandUp
// returns it to this value.
void CustomAnimator::OnFirstRun() {
    if (object->Parent())
        _oriParentY = object->Parent()->LocalPosition().y;
}

template <class Use>
void CustomAnimator::ForEachSubscription(Use&& use) {
    using Self = CustomAnimator;
    SceneObject* unit = object->Parent();
    if (!unit)
        return;
    if (auto* mover = unit->GetComponent<Mover>()) {
        use(mover->eventStart, &Self::OnMove);
        use(mover->eventEnd, &Self::OnHalt);
    }
    if (auto* skills = unit->GetComponent<SkillUser>()) {
        use(skills->eventStartSkill, &Self::OnStartSkill);
        use(skills->eventCompleteSkill, &Self::OnCompleteSkill);
        use(skills->eventDamagedSkill, &Self::OnDamagedSkill);
    }
    if (auto* life = unit->GetComponent<Life>()) {
        use(life->eventDie, &Self::OnDie);
        use(life->eventResurrect, &Self::OnResurrect);
    }
    if (auto* forcer = unit->GetComponent<Forcer>()) {
        // Four of these events end or replace a reaction and the fifth ends stiffness; all lead to
        // "Wait", while the start of stiffness alone plays "Damage".
        for (auto* event : {&forcer->eventStartKnockBack, &forcer->eventEndKnockBack,
                            &forcer->eventStartStun, &forcer->eventEndStun, &forcer->eventEndStiff})
            use(*event, &Self::OnForce);
        use(forcer->eventStartStiff, &Self::OnStartStiff);
    }
}

void CustomAnimator::OnEnabled() {
    ForEachSubscription([this](auto& event, auto handler) { event.Add(this, handler); });
    currentAniName = "Wait";
    VfxUtil::ResetEffects(object, allRenderers);
    StandUp();
}

void CustomAnimator::OnDisabled() {
    _shakeTween.Kill(true);
    ForEachSubscription([this](auto& event, auto handler) { event.Remove(this, handler); });
    // The first timer starts the second, so they are stopped in that order. Effects and height are
    // reset last, to undo whatever the timers have done.
    currentAniName = "Wait";
    _deathDealayCallTween1.Kill(true);
    _deathDealayCallTween2.Kill(true);
    VfxUtil::ResetEffects(object, allRenderers);
    StandUp();
}

void CustomAnimator::OnDestroyed() { VfxUtil::ReleaseRenderers(allRenderers); }

// Tweens of the parent are stopped before the height is written, since a sinking still under way
// would overwrite it. x and z stay as they are.
void CustomAnimator::StandUp() {
    SceneObject* parent = object->Parent();
    if (!parent)
        return;
    Tweens::Kill(parent);
    Vec3 place = parent->LocalPosition();
    parent->SetLocalPosition({place.x, _oriParentY, place.z});
}

void CustomAnimator::CrossFade(const std::string& clip) {
    _animation->Play(clip, 0, crossFade);
    currentAniName = clip;
}

void CustomAnimator::PlayAnimation(const std::string& animationName) {
    if (currentAniName != "Dead")
        CrossFade(animationName);
}

void CustomAnimator::OnDamagedSkill(SceneObject*, SceneObject*, SkillUseInfo& use) {
    VfxUtil::ShowDamagedSkillEffect(object, allRenderers, 0.1f, true);
    _shakeTween = VfxUtil::MakeShakeEffect(_shakeTween, false, use.isCritical);
}

void CustomAnimator::OnDie(Life&) {
    PlayAnimation("Dead");
    // The second wait begins when the first ends, so the fall comes 1 + 5 = 6 seconds of game time
    // after death.
    _deathDealayCallTween1 = DelayCallTween(this, darkenDelay, ClockKind::game, [this] {
        VfxUtil::ShowDarkenEffect(object, allRenderers);
        _deathDealayCallTween2 = DelayCallTween(this, fallDelay, ClockKind::game, [this] {
            SceneObject* parent = object->Parent();
            if (parent && parent->GetComponent<Mover>())
                VfxUtil::ShowFallDownEffect(parent);
        });
    });
}
