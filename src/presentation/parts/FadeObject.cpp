/*
 * Sets or tweens the alpha of a list of sprites and skips entries that are gone. Each fade carries
 * its sprite as target, which is how a later fade or the disabling finds and kills it.
 */
#include "presentation/parts/FadeObject.h"

#include "core/present/TweenShortcuts.h"

REGISTER_COMPONENT(FadeObject)

void FadeObject::SetAlpha(float alpha) {
    for (SpriteRenderer* picture : spriteRenderers)
        if (picture)
            picture->color.a = alpha;
}

void FadeObject::Fade(float from, float to, float dur) {
    for (SpriteRenderer* picture : spriteRenderers) {
        if (!picture)
            continue;
        // An older fade would go on writing to the same alpha, so it has to end before the new
        // start value is set.
        Tweens::Kill(picture);
        picture->color.a = from;
        TweenVnExtension::DOFade(picture, to, dur).SetTarget(picture);
    }
}

void FadeObject::SetFadeIn() {
    if (useFirstFadeIn)
        DOFadeIn(0.5f);
    else
        SetAlpha(1);
}
void FadeObject::SetFadeOut() { SetAlpha(0); }
void FadeObject::DOFadeIn(float dur) { Fade(0, 1, dur); }
void FadeObject::DOFadeOut(float dur) { Fade(1, 0, dur); }

void FadeObject::OnDisabled() {
    for (SpriteRenderer* picture : spriteRenderers)
        if (picture)
            Tweens::Kill(picture);
}
