#pragma once

#include <functional>

#include "engine/loop/Task.h"
#include "engine/scene/SceneObject.h"

// Makes an object jitter: small random moves, sizes and turns one after another, weaker each time
// when the falloff is below 1. It comes back to rest at the end.
namespace TweenVnExtension {

struct WiggleOptions {
    float dur = -1;  // seconds; below 0 until it has died away or is stopped
    std::function<void()> callback = {};
    float amp = 1;
    float falloff = 1;
    float termmin = 0.03f, termmax = 0.1f;  // of one move
    bool ignoreTimeScale = false;
};
// The task ends with the wiggle, however that ends.
Task<> DOWiggle(SceneObject* element, const WiggleOptions& options = {});
Task<> DOWiggleFalloff(SceneObject* element, float amp = 1, float falloff = 0.7f,
                       std::function<void()> callback = nullptr, bool ignoreTimeScale = false);
void DOWiggleStop(SceneObject* element, float stopDur = 0.2f, bool ignoreTimeScale = false,
                  bool dontUseWiggleCallback = false);
bool IsWiggling(const SceneObject* element);

}  // namespace TweenVnExtension
