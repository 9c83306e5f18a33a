/*
 * Plays short interface effects: an image flashes with a sound, or an icon flies along a curve to
 * a target. Both flashes go through LightUp and differ only in length, strength and clip. The
 * flight fixes four points first, then runs one tween for the position and two for the fading, all
 * on real time. When the position tween completes, the icon is hidden and the target sparkles.
 */
#include <algorithm>
#include <array>

#include "core/present/Sparkle.h"
#include "core/present/TweenShortcuts.h"
#include "engine/base/Random.h"
#include "engine/ui/Image.h"
#include "presentation/sound/AudioClips.h"
#include "presentation/view/VfxUtil.h"

using namespace TweenVnExtension;

namespace {
// The clip is named by a pointer to member, so callers can choose it before anyone knows whether
// AudioClips has an instance. Without one the flash plays in silence.
void LightUp(Image* image, float duration, float flash, const AudioClip* AudioClips::* sound) {
    DOSparkle(image->object, {.duration = duration,
                              .scale = 1,
                              .targetFlashAmount = flash,
                              .ease = Ease::InCubic,
                              .ignoreTimeScale = true});
    if (AudioClips::Instance)
        AudioClips::PlayForUI(AudioClips::Instance.Get()->*sound);
}

// On the Catmull-Rom curve through all four points, from the first at 0 to the last at 1.
Vec3 OnCurve(const std::array<Vec3, 4>& points, float way) {
    // Four points make three stretches. A way of 0.5 gives 1.5, so stretch 1 and t 0.5, halfway
    // between the second and third points. The cap at 2 makes a way of 1 end the last stretch with
    // t 1 instead of opening a fourth.
    int stretch = std::min(int(way * 3), 2);
    float t = way * 3 - float(stretch);
    // The outer points have no neighbour beyond them, so the clamp repeats them in its place.
    auto at = [&](int i) { return points[size_t(std::clamp(stretch + i, 0, 3))]; };
    Vec3 a = at(-1), b = at(0), c = at(1), d = at(2);
    return b +
           .5f * t * (c - a + t * (2.f * a - 5.f * b + 4.f * c - d + t * (3.f * (b - c) + d - a)));
}

Vec3 Astray(float radius) {
    float angle = Random::sights.Range(0.f, 6.2831853f);
    return Random::sights.Range(0.f, radius) * Vec3{std::cos(angle), std::sin(angle), 0};
}
}  // namespace

void VfxUtil::ShowUpgradeStarEffect(Image* image) {
    LightUp(image, 3, 1, &AudioClips::upgradeStarSound);
}

void VfxUtil::ShowLevelUpEffect(Image* image) {
    LightUp(image, .2f, .8f, &AudioClips::levelUpSound);
}

void VfxUtil::ShowFlyAni(Vec3 targetPosition, SceneObject* icon, SceneObject* target) {
    Vec3 start = icon->Position(), third = (targetPosition - start) * (1.f / 3);
    // Only the points at one and two thirds are shifted, so the icon still starts and lands
    // exactly where it should.
    std::array path{start, start + third + Astray(160), start + 2.f * third + Astray(100),
                    targetPosition};
    // The path is captured by value because the tween outlives this call.
    Tween::Make(
        .7f, ClockKind::real, [] {}, [=](float t) { icon->SetPosition(OnCurve(path, t)); })
        .SetEase(Ease::InOutCubic)
        .Link(icon, TweenLink::completeOnDisable)
        .OnComplete([icon, counter = Ref(target)] {
            // The target is held through a Ref and tested on landing, so the icon is hidden even
            // when there is no target to sparkle.
            icon->SetActive(false);
            if (counter)
                DOSparkle(counter, {.duration = .15f,
                                    .scale = 1.07f,
                                    .targetFlashAmount = .7f,
                                    .ignoreTimeScale = true,
                                    .maxScale = 1.2f});
        });
    Image* image = icon->GetComponent<Image>();
    // The icon must carry an Image. Its alpha starts at zero so that the first fade has something
    // to raise.
    image->color.a = 0;
    DOFade(image, 1, .56f, ClockKind::real).SetEase(Ease::OutCubic);
    // The delay equals the first fade's length, so the two don't pull at the alpha together; .56 +
    // .14 is the .7 of the flight.
    DOFade(image, 0, .14f, ClockKind::real).SetEase(Ease::OutCubic).SetDelay(.56f);
}
