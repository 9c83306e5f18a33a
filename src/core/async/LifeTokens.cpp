#include "core/async/LifeTokens.h"

#include "core/Error.h"

REGISTER_COMPONENT(LifeTokens)

static LifeTokens& TokensOf(SceneObject* object) {
    if (!object)
        throw Error::Missing("_this");
    LifeTokens* tokens = object->GetComponent<LifeTokens>();
    return tokens ? *tokens : object->AddComponent<LifeTokens>();
}

CancelToken GetCancellationTokenOnDestroy(SceneObject* _this) {
    return TokensOf(_this).untilDestroyed;
}
CancelToken GetCancellationTokenWhenDestroyedOrDisabled(SceneObject* _this) {
    return TokensOf(_this).untilDisabled;
}
