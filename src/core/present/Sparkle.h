#pragma once

#include <optional>
#include <vector>

#include "engine/loop/Tween.h"
#include "engine/math/Color.h"
#include "engine/scene/SceneObject.h"

// How an object lights up: with the flash of its shader when it has one, or by its own colour.
enum class SparkleMode { FlashShader, ColorAddShader };
enum class SquashOption { None, H, V };  // which way it is stretched

// Everything about a sparkle that may be left as it is.
struct SparkleOptions {
    float duration = 0.3f;
    std::optional<float> scale = {};  // 1.15; with its descendants 1.25
    SquashOption squashOption = SquashOption::None;
    std::optional<Color> color = {};  // white
    float targetFlashAmount = 1;
    Ease ease = Ease::OutQuad;
    float delay = 0;  // the highlight holds so long before it fades
    SparkleMode mode = SparkleMode::FlashShader;
    bool ignoreTimeScale = false;
    float maxScale = -1;         // of the scale at rest; -1 sets no limit
    bool linkObject = true;      // at its end at once when the object is deactivated
    bool noPowerSaving = false;  // also while the game saves power
};

// The "pop" of icons, counters and buttons: an object jumps in size and lights up, and both spring
// back. Started again while it runs, it still ends where the first one began.
namespace TweenVnExtension {

Tween DOSparkle(SceneObject* _this, const SparkleOptions& options = {});
Tween DOSparkleColorAdd(SceneObject* _this, SparkleOptions options = {});

// The object and everything below; what lies below only lights up.
std::vector<Tween> DOSparkleDescendantsAndSelf(SceneObject* _this, SparkleOptions options = {},
                                               const std::vector<SceneObject*>& excepts = {});
std::vector<Tween> DOSparkleColorAddDescendantsAndSelf(
    SceneObject* _this, SparkleOptions options = {}, const std::vector<SceneObject*>& excepts = {});

void Squash(SceneObject* transform, SquashOption squashOption, float scale, float maxScale = -1,
            Vec3 oriScale = {});

}  // namespace TweenVnExtension
