/*
 * Jitters objects by a chain of short tweens, with one record for each object in a shared map.
 * DOWiggle notes the pose at rest and starts Step, which makes one random move and calls itself
 * when that is done. DOWiggleStop breaks the chain, leads the object back to the noted pose,
 * erases the record and then runs the callback. Erasing the record is also what lets the waiting
 * task end.
 */
#include "core/present/Wiggle.h"

#include <unordered_map>

#include "core/math/Random.h"
#include "engine/base/ProgramLoad.h"
#include "engine/base/Random.h"
#include "engine/loop/Tween.h"
#include "engine/ui/Graphic.h"

namespace TweenVnExtension {

namespace {
struct WiggleUserData {
    Vec3 position;
    float scale = 1, rotation = 0;
    WiggleOptions options;
    Tween timer, movement;
    // The record holds the only owner of this flag, so it expires when the record is erased; its
    // value is never read.
    std::shared_ptr<bool> alive = std::make_shared<bool>();
};
std::unordered_map<int, WiggleUserData> wiggling;  // by the object's number
const AtProgramLoad reset(30, [] { wiggling.clear(); });

WiggleUserData* Find(const SceneObject* element) {
    auto found = wiggling.find(element->InstanceId());
    return found == wiggling.end() ? nullptr : &found->second;
}

ClockKind ClockOf(bool ignoreTimeScale) {
    return ignoreTimeScale ? ClockKind::real : ClockKind::game;
}

// Only seen, so it takes nothing from the rules' draws.
float Draw(float radius) { return Random::sights.Range(-radius, radius); }

// Depth, upright angles and the z scale are left to others.
Tween MoveTo(SceneObject* element, Vec2 position, float scale, float rotation, float seconds,
             bool ignoreTimeScale) {
    Vec3 place = element->LocalPosition(), size = element->LocalScale();
    Vec3 angles = element->LocalRotation().Euler();
    Vec3 endPlace{position.x, position.y, place.z}, endSize{scale, scale, size.z};
    Quat turn = element->LocalRotation();
    Quat endTurn = Quat::FromEuler({angles.x, angles.y, rotation});
    return Tween::Make(seconds, ClockOf(ignoreTimeScale), nullptr,
                       [=](float t) {
                           element->SetLocalPosition(Lerp(place, endPlace, t));
                           element->SetLocalScale(Lerp(size, endSize, t));
                           element->SetLocalRotation(Slerp(turn, endTurn, t));
                       })
        .SetEase(Ease::InOutQuad)
        .SetTarget(element);
}

void Step(SceneObject* element, float falloff) {
    WiggleUserData* data = Find(element);
    if (!data)
        return;
    const WiggleOptions& options = data->options;
    // With a falloff of 0.7 the strengths are 0.7, 0.49, 0.343, 0.24, 0.168 and 0.118; the next,
    // 0.082, ends it after six moves. With 1 this is never reached, and only the timer or a stop
    // ends the wiggle.
    if (std::abs(falloff) <= 0.1f)
        return DOWiggleStop(element, 0, options.ignoreTimeScale);
    float unit = element->GetComponent<Graphic>() ? 3 : 0.03f;
    float strength = options.amp * falloff;
    Vec2 move{Draw(unit * strength), Draw(unit * strength)};
    float size = Random::sights.Range(1 - 0.07f * strength, 1 + 0.001f * strength);
    // Each goal is measured from the pose at rest, not from where the last move ended, so the
    // random offsets don't add up to a drift.
    data->movement =
        MoveTo(element, Vec2{data->position.x, data->position.y} + move, data->scale * size,
               data->rotation + Draw(3 * strength),
               Random::sights.Range(options.termmin, options.termmax), options.ignoreTimeScale);
    data->movement.OnComplete([element, next = falloff * options.falloff] { Step(element, next); });
}
}  // namespace

bool IsWiggling(const SceneObject* element) { return Find(element); }

Task<> DOWiggle(SceneObject* element, const WiggleOptions& options) {
    // An earlier wiggle is ended at once, which puts the object back in place. Otherwise the
    // displaced pose would be noted below as the one at rest.
    DOWiggleStop(element, 0, options.ignoreTimeScale, true);
    WiggleUserData& data = wiggling[element->InstanceId()];
    data.position = element->LocalPosition();
    data.scale = element->LocalScale().x;
    data.rotation = element->LocalRotation().Euler().z;
    data.options = options;
    if (options.dur > 0)
        data.timer = Tween::Call(options.dur, ClockOf(options.ignoreTimeScale),
                                 [element, ignoreTimeScale = options.ignoreTimeScale] {
                                     DOWiggleStop(element, 0.2f, ignoreTimeScale);
                                 })
                         .SetTarget(element);
    // Taken before Step, which erases the record straight away when the falloff is 0.1 or less and
    // leaves data dangling. It has to be weak, since a shared copy would keep the flag alive and
    // the task waiting.
    std::weak_ptr alive = data.alive;
    Step(element, options.falloff);
    co_await When([alive, object = Ref(element)] { return alive.expired() || !object; });
}

Task<> DOWiggleFalloff(SceneObject* element, float amp, float falloff,
                       std::function<void()> callback, bool ignoreTimeScale) {
    WiggleOptions options;
    options.amp = amp;
    options.falloff = falloff;
    options.callback = std::move(callback);
    options.ignoreTimeScale = ignoreTimeScale;
    return DOWiggle(element, options);
}

void DOWiggleStop(SceneObject* element, float stopDur, bool ignoreTimeScale,
                  bool dontUseWiggleCallback) {
    WiggleUserData* data = Find(element);
    if (!data)
        return;
    // Neither the timer nor the next step may cut into the move back. A second stop during that
    // move replaces it, and its own arguments then count.
    data->timer.Kill();
    data->movement.Kill();
    data->movement = MoveTo(element, {data->position.x, data->position.y}, data->scale,
                            data->rotation, std::max(stopDur, 0.0f), ignoreTimeScale);
    data->movement.OnComplete([id = element->InstanceId(), dontUseWiggleCallback] {
        // Copied out because erasing destroys the options. The record goes first, so that the
        // callback can start a new wiggle on the same object.
        std::function<void()> callback = wiggling[id].options.callback;
        wiggling.erase(id);
        if (callback && !dontUseWiggleCallback)
            callback();
    });
    // DOWiggle relies on the record being gone when a stop without duration returns.
    if (stopDur <= 0)
        data->movement.Complete();
}

}  // namespace TweenVnExtension
