/*
 * Gives out the cancel tokens of an object and ties listeners to its end, adding the LifeTokens
 * component the first time one is asked for.
 */
#include "core/async/LifeTokens.h"

#include "core/Error.h"

REGISTER_COMPONENT(LifeTokens)

static LifeTokens& TokensOf(SceneObject* object) {
    if (!object)
        throw Error::Missing("_this");
    LifeTokens* tokens = object->GetComponent<LifeTokens>();
    return tokens ? *tokens : object->AddComponent<LifeTokens>();
}

void RemoveOnDestroy(SceneObject* _this, VnEventExtenstion::OnceListener listener) {
    auto& listeners = TokensOf(_this).listeners;
    // Listeners that no longer wait are dropped at each registration, so repeated waits don't pile
    // up on a long-lived object.
    std::erase_if(listeners, [](const auto& other) { return !other.IsWaiting(); });
    listeners.push_back(std::move(listener));
}

CancelToken GetCancellationTokenOnDestroy(SceneObject* _this) {
    return TokensOf(_this).untilDestroyed;
}
CancelToken GetCancellationTokenWhenDestroyedOrDisabled(SceneObject* _this) {
    return TokensOf(_this).untilDisabled;
}
