/*
 * Shows an object with a sparkle, fades its image out and switches it off. The first frame after
 * enabling starts this, and _fadeStart keeps later frames from starting it again.
 */
#include "presentation/parts/AutoFadeOutAndInactive.h"

#include "core/present/Sparkle.h"
#include "core/present/TweenShortcuts.h"

REGISTER_COMPONENT(AutoFadeOutAndInactive)

void AutoFadeOutAndInactive::Restore() {
    _tween.Kill();
    if (_img)
        _img->color.a = 1;
    _fadeStart = false;
}

void AutoFadeOutAndInactive::OnEnabled() {
    if (!_img)
        _img = GetComponent<Image>();
    Restore();
}

void AutoFadeOutAndInactive::OnFrame() {
    if (_fadeStart)
        return;
    Restore();
    _fadeStart = true;
    // Waits 1 s, then fades for 2 s of real time, so the object goes about 3 s after its first
    // frame.
    _tween = TweenVnExtension::DOFade(_img.Get(), 0, 2, ClockKind::real)
                 .SetDelay(1)
                 .SetEase(Ease::InOutCubic)
                 .OnComplete([this] { object->SetActive(false); });
    SparkleOptions sparkle{
        .duration = 0.5f, .scale = 1.5f, .ease = Ease::InOutQuad, .ignoreTimeScale = true};
    TweenVnExtension::DOSparkle(object, sparkle);
    sparkle.duration = 1;
    sparkle.scale = 1;
    if (sparkleTarget)
        TweenVnExtension::DOSparkle(sparkleTarget, sparkle);
}

void AutoFadeOutAndInactive::OnDisabled() {
    Restore();
    // Switched off itself, it stays away when only a parent comes back on.
    object->SetActive(false);
}
