/*
 * Ties tweens to the life of a scene object by giving them the object's instance id, then pauses,
 * resumes or kills whatever carries that id as the object is disabled, enabled or destroyed.
 */
#include "core/present/TweenVnExtension.h"

#include "engine/base/ProgramLoad.h"

REGISTER_COMPONENT(TweenLifeCycle)

static const AtProgramLoad reset(30, [] { TweenVnExtension::isPowerSaving = false; });

void TweenLifeCycle::OnEnabled() {
    for (Tween& tween : pausedTweens)
        tween.Play();
    pausedTweens.clear();
}

void TweenLifeCycle::OnDisabled() {
    if (lifeCycleMode == TweenLifeCycleMode::KillOnDisable)
        Tweens::KillId(object->InstanceId());
    if (lifeCycleMode != TweenLifeCycleMode::KillOnDestroyAndPauseOnDisable)
        return;
    for (Tween& tween : Tweens::WithId(object->InstanceId()))
        if (tween.IsPlaying()) {
            // Only tweens in motion are noted, so one that was already paused stays paused when
            // OnEnabled plays the list.
            tween.Pause();
            pausedTweens.push_back(tween);
        }
}

void TweenLifeCycle::OnDestroyed() {
    if (lifeCycleMode != TweenLifeCycleMode::KillOnDisable)
        Tweens::KillId(object->InstanceId());
}

Tween TweenVnExtension::SetLifeCycleTo(Tween tween, SceneObject* target, TweenLifeCycleMode mode) {
    TweenLifeCycle* life = target->GetComponent<TweenLifeCycle>();
    if (!life)
        life = &target->AddComponent<TweenLifeCycle>();
    life->lifeCycleMode = mode;
    return tween.SetId(target->InstanceId());
}
