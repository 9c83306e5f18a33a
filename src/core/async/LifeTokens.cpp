#include "core/async/LifeTokens.h"

#include "core/Error.h"

REGISTER_COMPONENT(LifeTokens)

static LifeTokens& TokensOf(SceneObject* object) {
    if (!object)
        throw Error::Missing("_this");
    LifeTokens* tokens = object->GetComponent<LifeTokens>();
    return tokens ? *tokens : object->AddComponent<LifeTokens>();
}

void CallOnDestroy(SceneObject* _this, std::function<void()> action) {
    TokensOf(_this).atDestruction.push_back(std::move(action));
}

CancelToken GetCancellationTokenOnDestroy(SceneObject* _this) {
    return TokensOf(_this).untilDestroyed;
}
CancelToken GetCancellationTokenWhenDestroyedOrDisabled(SceneObject* _this) {
    return TokensOf(_this).untilDisabled;
}
