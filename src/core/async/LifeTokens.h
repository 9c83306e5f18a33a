#pragma once

#include "core/objects/VnEventExtenstion.h"
#include "engine/loop/Task.h"
#include "engine/scene/SceneObject.h"

// Tells waiting tasks that their object is gone. Those that also end with its deactivation have a
// token of their own, so they don't take the others with them; after a deactivation the next wait
// gets a fresh one.
class LifeTokens : public Component {
    COMPONENT(LifeTokens, Component)

    ~LifeTokens() override { OnDestroyed(); }

    void OnDisabled() override {
        untilDisabled.Cancel();
        untilDisabled = CancelToken::Make();
    }
    void OnDestroyed() override {
        untilDisabled.Cancel();
        untilDestroyed.Cancel();
        for (const auto& listener : std::exchange(listeners, {}))
            listener.Remove();
    }

    CancelToken untilDisabled = CancelToken::Make();
    CancelToken untilDestroyed = CancelToken::Make();
    std::vector<VnEventExtenstion::OnceListener> listeners;  // those that end with the object
};

void RemoveOnDestroy(SceneObject* _this, VnEventExtenstion::OnceListener listener);
CancelToken GetCancellationTokenOnDestroy(SceneObject* _this);
CancelToken GetCancellationTokenWhenDestroyedOrDisabled(SceneObject* _this);
inline CancelToken GetCancellationTokenWhenDestroyedOrDisabled(Component* _this) {
    return GetCancellationTokenWhenDestroyedOrDisabled(_this->object);
}
// Another name for the same.
inline CancelToken GetCancellationTokenOnDestroyOrOnDisable(SceneObject* _this) {
    return GetCancellationTokenWhenDestroyedOrDisabled(_this);
}
