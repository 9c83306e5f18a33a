/*
 * Starts and resets effects on the renderers of one object, and moves a shine across an image. The
 * unit effects pass through EachRenderer, whose callback sets start values and starts tweens;
 * LinkTo then ties these to the object. Tweens are found again by their renderer, so a reset kills
 * them first and then writes neutral values. The shine works on the image's own material instead
 * and is stopped before it starts anew.
 */
#include "core/present/EffectAnimations.h"

#include "engine/gfx/Sprite.h"

namespace TweenVnExtension {

static constexpr Color Black{0, 0, 0, 1};

template <class Use>
static void EachRenderer(SceneObject* gameObject, const Renderers& allRenderers, Use&& use) {
    // Without an object nothing happens at all, since the tweens would have nothing to be linked
    // to.
    if (gameObject)
        for (Drawable* renderer : allRenderers)
            if (renderer)
                use(renderer);
}

static void LinkTo(SceneObject* gameObject, Tween tween, Ease ease) {
    tween.SetEase(ease).Link(gameObject, TweenLink::completeOnDisable);
}

void ShowAniSparkleFlash(SceneObject* gameObject, const Renderers& allRenderers, Color color,
                         float amount, float duration, bool killExistTween) {
    EachRenderer(gameObject, allRenderers, [&](Drawable* renderer) {
        // Kill goes by renderer, not by effect: a darkening or alpha tween running on the same
        // renderer ends here too.
        Tweens::Kill(renderer, killExistTween);
        // Set after the kill and before the new tween, which fades from here: with amount 1 and
        // InCubic, half the duration leaves 1 - 0.125 = 0.875.
        SetFlashAmount(renderer, amount);
        LinkTo(gameObject, DOFlashColor(renderer, 0, color, duration), Ease::InCubic);
    });
}

void ResetSparkleFlash(SceneObject* gameObject, const Renderers& allRenderers) {
    EachRenderer(gameObject, allRenderers, [](Drawable* renderer) {
        Tweens::Kill(renderer, true);
        SetFlashAmount(renderer, 0);
    });
}

void ShowAniAlphaAmount(SceneObject* gameObject, const Renderers& allRenderers, float alphaAmount,
                        float duration, Ease ease, bool ignoreTimeScale) {
    EachRenderer(gameObject, allRenderers, [&](Drawable* renderer) {
        LinkTo(gameObject, DOAlphaAmount(renderer, alphaAmount, duration, -1, ignoreTimeScale),
               ease);
    });
}

void SetAlphaAmount(SceneObject* gameObject, const Renderers& allRenderers, float alphaAmount) {
    // Doesn't stop a running alpha tween, which writes its own value again in its next step.
    EachRenderer(gameObject, allRenderers,
                 [&](Drawable* renderer) { SetAlphaAmount(renderer, alphaAmount); });
}

static void Darken(SceneObject* gameObject, Drawable* renderer, float multiply, float gray,
                   float duration) {
    // The colour becomes black at once and just the amount moves, so lightening again is the same
    // call with 0.
    LinkTo(gameObject, DOMultiplyColor(renderer, multiply, Black, duration), Ease::OutQuad);
    LinkTo(gameObject, DOGrayAmount(renderer, gray, duration), Ease::OutQuad);
}

void ShowAniDarken(SceneObject* gameObject, const Renderers& allRenderers, float darkenAmount,
                   float duration, float startAmount) {
    EachRenderer(gameObject, allRenderers, [&](Drawable* renderer) {
        // One start serves both amounts: with startAmount 0 and darkenAmount 0.6, multiply runs
        // from 0 to 0.6 and grey from 0 to 0.5.
        if (startAmount >= 0) {
            SetMultiplyColorAmount(renderer, startAmount);
            SetGrayAmount(renderer, startAmount);
        }
        Darken(gameObject, renderer, darkenAmount, 0.5f, duration);
    });
}

void ShowAniUnDarken(SceneObject* gameObject, const Renderers& allRenderers, float duration) {
    EachRenderer(gameObject, allRenderers,
                 [&](Drawable* renderer) { Darken(gameObject, renderer, 0, 0, duration); });
}

void ResetDarken(SceneObject* gameObject, const Renderers& allRenderers) {
    EachRenderer(gameObject, allRenderers, [](Drawable* renderer) {
        Tweens::Kill(renderer, true);
        SetMultiplyColor(renderer, Black);
        SetMultiplyColorAmount(renderer, 0);
        SetGrayAmount(renderer, 0);
    });
}

Tween DOShineStart(Image* img, float duration, std::optional<Color> color, float rotateAngle,
                   float shineWidth, float shineGlow, bool loop) {
    // Comes before the sprite check, so an old shine ends even when no new one can start.
    DOShineStop(img);
    if (!img->sprite)
        return {};
    // The bounds are read once: after a change of sprite the shine must be started again to get
    // the new ones.
    Rect uv = img->sprite->Uv();
    Material& material = img->OwnMaterial();
    for (auto [name, value] : {std::pair("_MinXUV", uv.Min().x),
                               {"_MaxXUV", uv.Max().x},
                               {"_MinYUV", uv.Min().y},
                               {"_MaxYUV", uv.Max().y},
                               {"_ShineRotate", rotateAngle},
                               {"_ShineWidth", shineWidth},
                               {"_ShineGlow", shineGlow}})
        material.SetFloat(name, value);
    material.SetColor("_ShineColor", color.value_or(Color()));

    Sequence shine = Sequence::Make(ClockKind::real);
    shine.Append(
        Tween::To([img] { return img->OwnMaterial().GetFloat("_ShineLocation"); },
                  [img](float place) { img->OwnMaterial().SetFloat("_ShineLocation", place); },
                  1.0f, duration, ClockKind::real));
    shine.SetEase(Ease::InOutSine);
    if (loop) {
        // With the default duration of 0.5 a round takes 1.5 seconds. The target is what
        // DOShineStop finds the loop by.
        shine.AppendInterval(1);
        shine.SetLoops(-1).SetTarget(img);
    }
    shine.Link(img->object, TweenLink::completeOnDisable);
    return shine;
}

void DOShineStop(Image* img) {
    Tweens::Kill(img);
    img->OwnMaterial().SetFloat("_ShineLocation", 0);
}

}  // namespace TweenVnExtension
