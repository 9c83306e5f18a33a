#pragma once

#include <vector>

#include "engine/loop/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

enum class TweenLifeCycleMode { KillOnDestroy, KillOnDestroyAndPauseOnDisable, KillOnDisable };

// Pauses, resumes and ends the tweens that belong to its object: those that carry its number. One
// mode holds for all of them.
class TweenLifeCycle : public Component {
    COMPONENT(TweenLifeCycle, Component)

    TweenLifeCycleMode lifeCycleMode = TweenLifeCycleMode::KillOnDestroy;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    std::vector<Tween> pausedTweens;
};

namespace TweenVnExtension {

// While the game saves power, sparkles that nobody insists on are left out.
inline bool isPowerSaving = false;

// Binds a tween to the life of an object; its number becomes the object's.
Tween SetLifeCycleTo(Tween tween, SceneObject* target,
                     TweenLifeCycleMode mode = TweenLifeCycleMode::KillOnDestroyAndPauseOnDisable);

// Ends with the object's deactivation, at its end values or where it is.
template <class T>
T SetLinkDefault(T tween, SceneObject* object, bool complete = true) {
    tween.Link(object, complete ? TweenLink::completeOnDisable : TweenLink::killOnDisable);
    return tween;
}

// Empty handles and tweens that have ended are fine.
inline void SafeKill(Tween tween, bool complete = false) { tween.Kill(complete); }

}  // namespace TweenVnExtension
