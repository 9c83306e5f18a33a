/*
 * Plays a short swing of the scale, and a sound if wanted, on each click of the target button.
 * OnCreated finds the button and notes its resting scale; OnClick starts or restarts one tween,
 * whose progress PunchAt turns into a factor for SetScale. OnDestroyed takes the listener off
 * again and ends the tween.
 */
#include "ui/framework/SimpleUIButton.h"

#include <cmath>

REGISTER_COMPONENT(SimpleUIButton)

namespace {
// There and back, and then as often as a second has tenths, weaker each time.
float PunchAt(float way, float seconds, float elasticity, Ease ease) {
    constexpr int vibrato = 10;
    // At least two swings, out and back: .2 seconds give 2, .5 seconds give 5.
    int swings = std::max(2, int(vibrato * seconds));
    float at = way * float(swings);
    // At way 1 the index would be one too high; held at the last swing, it ends exactly at rest.
    int swing = std::min(int(at), swings - 1);
    // Where swing i ends. With 5 swings and elasticity 1 these are 1, -.8, .6, -.4 and 0;
    // elasticity scales only the negative ones.
    auto end = [&](int i) {
        if (i < 0 || i == swings - 1)
            return 0.0f;
        float left = 1 - float(i) / float(swings);
        return i % 2 == 0 ? left : -left * elasticity;
    };
    float from = end(swing - 1);
    return from + (end(swing) - from) * ApplyEase(ease, at - float(swing));
}
}  // namespace

void SimpleUIButton::OnCreated() {
    if (!targetButton)
        targetButton = GetComponent<Button>();
    Vec3 scale = targetButton->object->LocalScale();
    // SetScale adds to this fixed scale, not to the present one, so quick clicks don't add up.
    oriScale = {scale.x, scale.y};
    targetButton->eventClick.Add(this, &SimpleUIButton::OnClick);
}

void SimpleUIButton::SetScale(Vec2 by) {
    targetButton->object->SetLocalScale({oriScale.x + by.x, oriScale.y + by.y, 0});
}

void SimpleUIButton::OnClick() {
    SetScale({});
    if (useScaleEffect && _tween.IsActive()) {
        _tween.Restart();
    } else if (useScaleEffect) {
        Ref<SimpleUIButton> self = this;
        // Linear, because PunchAt eases each swing by itself. The finished tween is kept for the
        // next click to restart.
        _tween = Tween::Make(
                     dur, ClockKind::real, [] {},
                     [self](float way) {
                         if (!self || !self->targetButton)
                             return;
                         float punch = PunchAt(way, self->dur, self->elasticity, self->ease);
                         self->SetScale({self->scaleByX * punch, self->scaleByY * punch});
                     })
                     .SetEase(Ease::Linear)
                     .KeepWhenDone();
    }
    if (useUISound)
        AudioClips::PlayForUIType(uiSoundType);
}

void SimpleUIButton::OnDestroyed() {
    if (targetButton)
        targetButton->eventClick.Remove(this, &SimpleUIButton::OnClick);
    _tween.Kill(true);
}
