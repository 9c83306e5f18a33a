#pragma once

#include <optional>
#include <vector>

#include "core/present/EffectProperties.h"
#include "engine/ui/Image.h"

// Effects on all renderers of a unit at once, tied to the unit's object; and the bright band that
// crosses icons of rewards that can be taken.
namespace TweenVnExtension {

using Renderers = std::vector<Drawable*>;  // entries may be none

// A hit: bright at once, then fading.
void ShowAniSparkleFlash(SceneObject* gameObject, const Renderers& allRenderers, Color color,
                         float amount = 1, float duration = 0.1f, bool killExistTween = true);
void ResetSparkleFlash(SceneObject* gameObject, const Renderers& allRenderers);

void ShowAniAlphaAmount(SceneObject* gameObject, const Renderers& allRenderers, float alphaAmount,
                        float duration = 0.3f, Ease ease = Ease::OutQuad,
                        bool ignoreTimeScale = false);
void SetAlphaAmount(SceneObject* gameObject, const Renderers& allRenderers, float alphaAmount);

// Towards black and half grey; from the present look when the start is below 0.
void ShowAniDarken(SceneObject* gameObject, const Renderers& allRenderers, float darkenAmount,
                   float duration = 0.3f, float startAmount = -1);
void ShowAniUnDarken(SceneObject* gameObject, const Renderers& allRenderers, float duration = 0.3f);
void ResetDarken(SceneObject* gameObject, const Renderers& allRenderers);

// One pass, or one after another with a second between them until it is stopped.
Tween DOShineStart(Image* img, float duration = 0.5f, std::optional<Color> color = {},
                   float rotateAngle = 0, float shineWidth = 0.166f, float shineGlow = 2,
                   bool loop = true);
void DOShineStop(Image* img);

}  // namespace TweenVnExtension
