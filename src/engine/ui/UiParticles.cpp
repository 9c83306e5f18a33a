/*
 * Plays an effect recipe inside an interface rectangle. Nothing is simulated from frame to frame:
 * Draw works out the moment from the real time since Restart and has the recipe show it. OnFrame
 * starts it again or hides the object once Ended says so.
 */
#include "engine/ui/UiParticles.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/gfx/EffectRecipe.h"
#include "engine/loop/Clock.h"
#include "engine/world/EffectPlayer.h"

REGISTER_COMPONENT(UiParticles)

void UiParticles::Restart() {
    began = Clock::RealTime();
    seed = Random::sights.Range(0, 1 << 20);
}

void UiParticles::Play() {
    object->SetActive(true);
    Restart();
}

float UiParticles::Seconds() const {
    const EffectRecipe& recipe = EffectPlayer::Recipe(effect);
    // 0 stands for an effect without an end, and Ended relies on that. With a delay of .5, three
    // seconds at double speed take 2 in all.
    return recipe.Lasting() ? 0 : delay + recipe.Seconds() / (speed > 0 ? speed : 1);
}

bool UiParticles::Ended() const {
    float seconds = Seconds();
    return seconds > 0 && Clock::RealTime() - began > seconds;
}

void UiParticles::OnFrame() {
    if ((!loop && !hideAtEnd) || !Ended())
        return;
    if (loop)
        Restart();
    else
        object->SetActive(false);
}

// Left with its page, it would begin again with the next look at that.
void UiParticles::OnDisabled() {
    if (hideAtEnd)
        object->SetActive(false);
}

void UiParticles::Draw(UiPainter& painter) {
    Rect rect = object->rect->LocalRect();
    float side = std::min(rect.width, rect.height);
    EffectMoment moment;
    // Negative during the delay, when nothing is drawn yet.
    moment.time = (Clock::RealTime() - began - delay) * speed;
    moment.alpha = color.a * painter.alpha;
    if (moment.time < 0 || moment.alpha <= 0 || side <= 0 || Ended())
        return;
    moment.seed = seed;
    moment.tint = {color.r, color.g, color.b};
    if (stretch)
        moment.stretch = {rect.width / side, rect.height / side, 1};

    // Shared by all instances, so it has to be cleared before each use.
    static EffectBatch batch;
    batch.Clear();
    batch.Face(WorldCamera::Over({}, tilt));
    EffectPlayer::Recipe(effect).Show(batch, moment);
    // One effect unit is half the shorter side: 50 in a rectangle of 200 x 100, where stretch
    // widens it by 2.
    float unit = side / 2 * size;
    Vec2 middle = rect.Center();
    batch.AddTo(painter.list,
                painter.place * Affine::From({middle.x, middle.y, 0}, {}, {unit, unit, 1}));
}
