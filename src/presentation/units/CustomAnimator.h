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

// Drives a body that knows only five clips: "Wait", "Walk", "Attack", "Damage" and "Dead". One is
// played at a time; the dead darken after a second and fall five seconds later.
class CustomAnimator : public Component {
    COMPONENT(CustomAnimator, Component, _animation)
    REQUIRED(_animation)

    Ref<Animator> _animation;
    std::string currentAniName = "Wait";
    int animationCount = 0;
    TweenVnExtension::Renderers allRenderers;

    // The dead keep their clip.
    void PlayAnimation(const std::string& animationName);

    void OnCreated() override;
    void OnFirstRun() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    template <class Use>
    void ForEachSubscription(Use&& use);
    void CrossFade(const std::string& clip);
    void StandUp();

    void OnMove(Mover&) { PlayAnimation("Walk"); }
    void OnHalt(Mover&) { PlayAnimation("Wait"); }
    void OnStartSkill(Skill&) { PlayAnimation("Attack"); }
    void OnCompleteSkill(Skill&) { PlayAnimation("Wait"); }
    void OnDamagedSkill(SceneObject*, SceneObject*, SkillUseInfo& use);
    void OnDie(Life&);
    void OnResurrect(Life&) { CrossFade("Wait"); }
    void OnForce(Forcer&) { PlayAnimation("Wait"); }
    void OnStartStiff(Forcer&) { PlayAnimation("Damage"); }

    float _oriParentY = 0;
    Tween _deathDealayCallTween1, _deathDealayCallTween2, _shakeTween;
};
