/*
 * Caches an object's renderers and interface parts at creation, then ticks it, records its moves
 * and slides it to new places. The first run enters the component in the host's cobjectManager,
 * and destruction takes it out again. A pause stops the ticks and the blur updates of a slide, but
 * the slide's own movement doesn't look at it.
 */
#include "core/async/CObject.h"

#include <cmath>

#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/present/EffectProperties.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "engine/world/FigureRenderer.h"
#include "engine/world/SpriteRenderer.h"

REGISTER_COMPONENT(CObject)

static void RelayPostRender(Camera& camera) { CObject::onPostRender(camera); }

// The relay is taken off before it is added, so a repeated load doesn't leave it subscribed twice.
static const AtProgramLoad reset(30, [] {
    Camera::eventAfterAnyRender.Remove(RelayPostRender);
    Camera::eventAfterAnyRender.Add(RelayPostRender);
    CObject::onPostRender.Clear();
});

void CObject::OnCreated() {
    tr = object;
    rectTr = object->rect;
    spr = GetComponent<SpriteRenderer>();
    meshRenderer = GetComponent<FigureRenderer>();
    graphic = GetComponent<Graphic>();
    img = GetComponent<Image>();
    btn = GetComponent<Button>();
    txt = GetComponent<Label>();
    isUiObject = graphic;
    isMeshObject = meshRenderer;
    isSpriteObject = spr;
    // The first interval is over one interval after creation: made at game time 2 with an interval
    // of 0.5, it is due after 2.5.
    nextTickTimePeriod = float(Clock::GameTime()) + tickIntervalTime;
    // A label without a material draws with the text shader; a copy of the plain material would
    // spoil it.
    if (graphic && (graphic->material || !txt))
        graphic->OwnMaterial();
    else if (meshRenderer)
        material = &meshRenderer->OwnMaterial();
    else if (spr)
        material = &spr->OwnMaterial();
}

void CObject::OnFirstRun() {
    if (!vn::vnUtil())
        vn::init();
    // The key is the component's own address, so OnDestroyed has to erase it before the address
    // goes stale.
    vn::vnUtil()->cobjectManager[this] = 1;
}

void CObject::UpdateTick() {
    if (pause)
        return;
    auto call = [this](const std::function<void(CObject&)>& callback) {
        if (callback)
            callback(*this);
    };
    // Runs in the first tick without a pause, and again after each deactivation, because
    // OnDisabled resets the flag.
    if (!_tickStart) {
        _tickStart = true;
        call(onTickStart);
    }
    if (useTickFrame) {
        call(onTickInterval);
    } else if (Clock::GameTime() > nextTickTimePeriod) {
        call(onTickInterval);
        // Moves on by one interval, not to the current time, so a late tick is caught up at one
        // call per tick. With an interval of 0.1 and 1.0 due, a tick at 1.25 calls once and sets
        // 1.1; the next tick calls again.
        nextTickTimePeriod += tickIntervalTime;
    }
    time += Clock::GameDelta();
}

void CObject::OnDisabled() {
    _tickStart = false;
    // Called on every deactivation, even when no tick has run since the last one.
    if (onTickEnd)
        onTickEnd(*this);
}

void CObject::OnDestroyed() {
    if (VnUtilBehaviour* host = vn::vnUtil())
        host->cobjectManager.erase(this);
    // Both tweens hold a bare pointer to this component, so they must not outlive it.
    slideTween.Kill();
    slideUpdateTween.Kill();
}

void CObject::setPos(Vec3 pos) {
    prevPos = object->Position();
    object->SetPosition(pos);
    // The position is read back after the move. The result is a distance, not a speed per second:
    // from x = 2 to x = 5 gives 3.
    vel = object->Position() - prevPos;
}

void CObject::setAncPos(Vec2 ancPos) {
    prevAncPos = object->rect->AnchoredPosition();
    object->rect->SetAnchoredPosition(ancPos);
    Vec2 way = object->rect->AnchoredPosition() - prevAncPos;
    velAnc = {way.x, way.y, 0};
}

// Interface objects slide on their canvas, all others in the world.
bool CObject::SlidesOnCanvas() const { return isUiObject && object->rect; }

Vec3 CObject::Place() const {
    if (!SlidesOnCanvas())
        return object->Position();
    Vec2 place = object->rect->AnchoredPosition();
    return {place.x, place.y, 0};
}

// A graphic comes before a sprite, and an object with a figure renderer but no graphic gets no
// blur.
void CObject::SetMotionBlur(Vec2 strength) {
    if (graphic) {
        TweenVnExtension::SetBlurX(graphic.Get(), strength.x);
        TweenVnExtension::SetBlurY(graphic.Get(), strength.y);
    } else if (spr && !meshRenderer) {
        TweenVnExtension::SetBlurX(spr.Get(), strength.x);
        TweenVnExtension::SetBlurY(spr.Get(), strength.y);
    }
}

// Two tweens share the duration: one moves the object on the game clock, the other handles the
// blur on the real clock and is returned. With game time at half speed, a slide of 0.3 moves for
// 0.6 real seconds, while the returned handle completes after 0.3.
Tween CObject::slideTo(Vec3 pos, float dur, Ease ease, bool motionBlur, float blurFactor) {
    slideTween.Kill();
    slideUpdateTween.Kill();
    slideTween = Tween::To([this] { return Place(); },
                           [this](Vec3 place) {
                               if (SlidesOnCanvas())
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
            // The blur follows the distance since the last update, without its sign: 0.2 to the
            // left at a factor of 1 gives a strength of 2.
            Vec3 way = (Place() - before) * blurFactor * 10;
            SetMotionBlur({std::abs(way.x), std::abs(way.y)});
            before = Place();
        });
    return slideUpdateTween;
}
