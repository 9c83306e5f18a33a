#include "core/async/CObject.h"

#include <cmath>

#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/present/EffectProperties.h"
#include "engine/loop/Clock.h"
#include "engine/ui/RectTransform.h"

REGISTER_COMPONENT(CObject)

void CObject::OnCreated() { nextTickTimePeriod = float(Clock::GameTime()) + tickIntervalTime; }

void CObject::OnFirstRun() {
    if (!vn::vnUtil())
        vn::init();
    vn::vnUtil()->cobjectManager[this] = 1;
}

void CObject::UpdateTick() {
    if (pause)
        return;
    auto call = [this](const std::function<void(CObject&)>& callback) {
        if (callback)
            callback(*this);
    };
    if (!_tickStart) {
        _tickStart = true;
        call(onTickStart);
    }
    if (useTickFrame) {
        call(onTickInterval);
    } else if (Clock::GameTime() > nextTickTimePeriod) {
        call(onTickInterval);
        nextTickTimePeriod += tickIntervalTime;
    }
    time += Clock::GameDelta();
}

void CObject::OnDisabled() {
    _tickStart = false;
    if (onTickEnd)
        onTickEnd(*this);
}

void CObject::OnDestroyed() {
    if (VnUtilBehaviour* host = vn::vnUtil())
        host->cobjectManager.erase(this);
    slideTween.Kill();
    slideUpdateTween.Kill();
}

void CObject::setPos(Vec3 pos) {
    prevPos = object->Position();
    object->SetPosition(pos);
    vel = object->Position() - prevPos;
}

void CObject::setAncPos(Vec2 ancPos) {
    prevAncPos = object->rect->AnchoredPosition();
    object->rect->SetAnchoredPosition(ancPos);
    Vec2 way = object->rect->AnchoredPosition() - prevAncPos;
    velAnc = {way.x, way.y, 0};
}

// Interface objects slide on their canvas, all others in the world.
Vec3 CObject::Place() const {
    if (!object->rect)
        return object->Position();
    Vec2 place = object->rect->AnchoredPosition();
    return {place.x, place.y, 0};
}

void CObject::SetMotionBlur(Vec2 strength) {
    if (auto* graphic = GetComponent<Graphic>()) {
        TweenVnExtension::SetBlurX(graphic, strength.x);
        TweenVnExtension::SetBlurY(graphic, strength.y);
    } else if (auto* renderer = GetComponent<Drawable>()) {
        TweenVnExtension::SetBlurX(renderer, strength.x);
        TweenVnExtension::SetBlurY(renderer, strength.y);
    }
}

Tween CObject::slideTo(Vec3 pos, float dur, Ease ease, bool motionBlur, float blurFactor) {
    slideTween.Kill();
    slideUpdateTween.Kill();
    slideTween = Tween::To([this] { return Place(); },
                           [this](Vec3 place) {
                               if (object->rect)
                                   object->rect->SetAnchoredPosition({place.x, place.y});
                               else
                                   object->SetPosition(place);
                           },
                           pos, dur, ClockKind::game);
    slideTween.SetEase(ease).SetTarget(this);
    slideUpdateTween = Tween::Call(dur, ClockKind::real, [this, motionBlur] {
        if (motionBlur)
            SetMotionBlur({0, 0});
    });
    slideUpdateTween.SetTarget(this);
    if (motionBlur)
        slideUpdateTween.OnUpdate([this, blurFactor, before = Place()]() mutable {
            if (pause)
                return;
            Vec3 way = (Place() - before) * blurFactor * 10;
            SetMotionBlur({std::abs(way.x), std::abs(way.y)});
            before = Place();
        });
    return slideUpdateTween;
}
