/*
 * Makes an object jump in size and light up, then lets both fade back together. DOSparkle keeps
 * the look at rest in a map by instance number, so a new sparkle can end the running one, undo its
 * light and still head for the first scale. The order matters: kill, put back, read the colours,
 * enlarge, then build the tweens. Completion removes the entry; a kill removes it only when the
 * object is gone. The variants for descendants run DOSparkle on each object of a tree that is not
 * excepted.
 */
#include "core/present/Sparkle.h"

#include <algorithm>
#include <unordered_map>

#include "core/log/Trace.h"
#include "core/present/EffectProperties.h"
#include "core/present/TweenVnExtension.h"
#include "engine/base/ProgramLoad.h"
#include "engine/world/SpriteRenderer.h"

namespace TweenVnExtension {

namespace {
// What a sparkling object looked like at rest, and which part of it the running sparkle changes.
struct Rest {
    // Read only when the entry is new, since during a sparkle the object's scale is already
    // enlarged.
    Vec3 scale;
    Color color;
    Color flashColor;
    float flashAmount = 0;
    bool tinted = false;  // its own colour, else the flash of its shader
    Tween running;
};
// A number instead of a pointer lets the entry be erased after the object has gone.
std::unordered_map<int, Rest> resting;  // by the object's number
const AtProgramLoad reset(30, [] { resting.clear(); });

template <class T>
void RememberFlash(const T* target, Rest& rest) {
    rest.flashColor = GetFlashColor(target);
    rest.flashAmount = GetFlashAmount(target);
}
template <class T>
void PutFlashBack(T* target, const Rest& rest) {
    SetFlashColor(target, rest.flashColor);
    SetFlashAmount(target, rest.flashAmount);
}

// Only what the interrupted sparkle changed: a colour may have got another one meanwhile.
void PutBack(Graphic* graphic, Drawable* renderer, Color* own, const Rest& rest) {
    // The flag tells what the last sparkle changed, so this must run before DOSparkle sets tinted
    // for the new one.
    if (own && rest.tinted)
        *own = rest.color;
    else if (graphic)
        PutFlashBack(graphic, rest);
    else if (renderer)
        PutFlashBack(renderer, rest);
}

// Lights up now and answers the way back.
template <class T>
Tween FlashAndBack(T* target, const SparkleOptions& options, float amountAtRest) {
    SetFlashColor(target, options.color.value_or(Color()));
    SetFlashAmount(target, options.targetFlashAmount);
    return DOFlashAmount(target, amountAtRest, options.duration);
}

// The colour belongs to a component, which may go before its object does.
Tween TintAndBack(Component* owner, Color* own, const SparkleOptions& options, Color colorAtRest) {
    Color color = options.color.value_or(Color());
    if (options.mode == SparkleMode::ColorAddShader) {
        float amount = options.targetFlashAmount;
        // The amount dims the light and the object keeps its own alpha: white at 0.5 gives half
        // grey, as transparent as before. In the other mode the given colour is taken whole, alpha
        // included.
        color = {color.r * amount, color.g * amount, color.b * amount, own->a};
    }
    *own = color;
    return Tween::To([own] { return *own; }, [own](Color c) { *own = c; }, colorAtRest,
                     options.duration, ClockKind::game)
        .SetTarget(owner);
}
}  // namespace

Tween DOSparkle(SceneObject* _this, const SparkleOptions& options) {
    if (isPowerSaving && !options.noPowerSaving)
        return {};
    if (!_this) {
        vn::traceWarn("DOSparkle _this is null");
        return {};
    }
    Graphic* graphic = _this->GetComponent<Graphic>();
    Drawable* renderer = graphic ? nullptr : _this->GetComponent<Drawable>();
    auto* sprite = _this->GetComponent<SpriteRenderer>();
    // Points straight into the component. It stays null for a Drawable that is no SpriteRenderer,
    // which can then only flash, not be tinted.
    Color* own = graphic ? &graphic->color : sprite ? &sprite->color : nullptr;

    int id = _this->InstanceId();
    // An entry is still there when the last sparkle is running or was killed before its end.
    auto [known, first] = resting.try_emplace(id);
    Rest& rest = known->second;
    if (first) {
        rest.scale = _this->LocalScale();
    } else {
        // Kill comes first, so the old tween cannot write over what is put back. Its kill callback
        // keeps the entry while the object lives; otherwise the reference to rest would dangle
        // here.
        rest.running.Kill();
        PutBack(graphic, renderer, own, rest);
    }
    // Read after the old light is undone, or a half-faded colour would become the colour at rest.
    if (own)
        rest.color = *own;
    if (graphic)
        RememberFlash(graphic, rest);
    else if (renderer)
        RememberFlash(renderer, rest);
    // A first sparkle fades to no flash at all, a repeated one to the amount just read.
    float flashAtEnd = first ? 0 : rest.flashAmount;

    // Starts from the scale of this moment, so quick repeats add up: 1.1 times 1.15 gives 1.265,
    // or 1.2 when maxScale is 1.2 and the scale at rest is 1.
    Squash(_this, options.squashOption, options.scale.value_or(1.15f), options.maxScale,
           rest.scale);
    Tween back = Tween::To([_this] { return _this->LocalScale(); },
                           [_this](Vec3 scale) { _this->SetLocalScale(scale); }, rest.scale,
                           options.duration, ClockKind::game);
    // Stays empty for an object with nothing to light, and for a Drawable without a colour of its
    // own in ColorAddShader mode; then only the size springs back.
    Tween fade;
    bool flashes = options.mode == SparkleMode::FlashShader;
    // Tinting is the way for ColorAddShader, and the fallback in FlashShader mode when the shader
    // has no flash.
    rest.tinted =
        own &&
        !(flashes && (graphic ? HasSupportFlashEffect(graphic) : HasSupportFlashEffect(renderer)));
    if (rest.tinted)
        fade = TintAndBack(graphic ? static_cast<Component*>(graphic) : sprite, own, options,
                           rest.color);
    else if (graphic)
        fade = FlashAndBack(graphic, options, flashAtEnd);
    else if (renderer && flashes)
        fade = FlashAndBack(renderer, options, flashAtEnd);

    Sequence sparkle = Sequence::Make(options.ignoreTimeScale ? ClockKind::real : ClockKind::game);
    // Both parts start at 0 with the same ease and delay, so size and light return in step.
    sparkle.Insert(0, back.SetEase(options.ease).SetDelay(options.delay));
    if (fade.IsActive())
        sparkle.Insert(0, fade.SetEase(options.ease).SetDelay(options.delay));
    sparkle.SetTarget(_this)
        .OnComplete([id] { resting.erase(id); })
        .OnKill([id, object = Ref(_this)] {
            // A killed sparkle leaves its object enlarged, so the entry stays and the next one
            // still knows the scale at rest.
            if (!object)
                resting.erase(id);
        });
    if (options.linkObject)
        sparkle.Link(_this, TweenLink::completeOnDisable);
    rest.running = sparkle;
    return sparkle;
}

Tween DOSparkleColorAdd(SceneObject* _this, SparkleOptions options) {
    options.mode = SparkleMode::ColorAddShader;
    return DOSparkle(_this, options);
}

static void SparkleTree(SceneObject* object, const SparkleOptions& options,
                        const std::vector<SceneObject*>& excepts, std::vector<Tween>& tweens) {
    // Leaves out the object alone; its children are still visited.
    if (std::ranges::find(excepts, object) == excepts.end())
        tweens.push_back(DOSparkle(object, options));
    SparkleOptions below = options;
    // Children already grow with their parent. With 1.25 of their own as well they would reach
    // 1.25 * 1.25 = 1.5625.
    below.scale = 1;
    for (SceneObject* child : object->Children())
        SparkleTree(child, below, excepts, tweens);
}

std::vector<Tween> DOSparkleDescendantsAndSelf(SceneObject* _this, SparkleOptions options,
                                               const std::vector<SceneObject*>& excepts) {
    std::vector<Tween> tweens;
    options.scale = options.scale.value_or(1.25f);
    // DOSparkle checks this too, but here it saves the walk and a list full of empty tweens.
    if (_this && (!isPowerSaving || options.noPowerSaving))
        SparkleTree(_this, options, excepts, tweens);
    return tweens;
}

std::vector<Tween> DOSparkleColorAddDescendantsAndSelf(SceneObject* _this, SparkleOptions options,
                                                       const std::vector<SceneObject*>& excepts) {
    options.mode = SparkleMode::ColorAddShader;
    return DOSparkleDescendantsAndSelf(_this, options, excepts);
}

void Squash(SceneObject* transform, SquashOption squashOption, float scale, float maxScale,
            Vec3 oriScale) {
    // The value -1 switches the limit off; otherwise oriScale must be the scale at rest, as the
    // limits are taken from it.
    bool limited = maxScale != -1;
    auto grow = [&](float now, float atRest) {
        return limited ? std::min(now * scale, atRest * maxScale) : now * scale;
    };
    auto shrink = [&](float now, float atRest) {
        // The limit works as a floor here: from 1 with scale 1.25 it gives 0.8, but with maxScale
        // 1.1 it stops at 1 / 1.1, about 0.91.
        return limited ? std::max(now / scale, atRest / maxScale) : now / scale;
    };
    Vec3 now = transform->LocalScale();
    switch (squashOption) {
        case SquashOption::None:
            // Here z grows without a limit; the two stretched forms leave it alone.
            now = {grow(now.x, oriScale.x), grow(now.y, oriScale.y), now.z * scale};
            break;
        case SquashOption::H:
            now = {grow(now.x, oriScale.x), shrink(now.y, oriScale.y), now.z};
            break;
        case SquashOption::V:
            now = {shrink(now.x, oriScale.x), grow(now.y, oriScale.y), now.z};
            break;
    }
    transform->SetLocalScale(now);
}

}  // namespace TweenVnExtension
