/*
 * Collects its tiles and sprites at creation, with the colour each sprite started with, and later
 * tweens all of them towards colours that the caller derives from those. The camp fire goes
 * through BackgroundScrollManager, which owns the pools and applies the night or normal colour to
 * its current strip. Light and PutOut leave their fades in a shared list, so that ShowBonFire can
 * kill the old ones and complete the new ones. The static methods map screen points to the ground
 * and need no strip.
 */
#include "presentation/places/BackgroundScroll.h"

#include "battle/units/Mover.h"
#include "core/log/Vn.h"
#include "core/present/TweenShortcuts.h"
#include "engine/app/Screen.h"
#include "engine/world/Camera.h"
#include "engine/world/EffectPlayer.h"
#include "presentation/places/BackgroundScrollManager.h"

REGISTER_COMPONENT(BackgroundScroll)

using TweenVnExtension::DOFade;

void BackgroundScroll::OnCreated() {
    // The tiles have to be the first three children; with fewer, the loop ends at the first gap.
    for (int i = 0; i < 3 && object->Child(i); ++i)
        backgrounds.push_back(object->Child(i));
    for (SpriteRenderer* picture : object->GetComponentsInChildren<SpriteRenderer>()) {
        // Only a sprite on the customProp object itself is left out; those on its children are
        // still recoloured.
        if (picture->object == customProp.Get())
            continue;
        backgroundSpriteRenderers.push_back(picture);
        // SetColors always starts from this colour, so darkening twice doesn't add up.
        spriteOriColors[picture->InstanceId()] = picture->color;
    }
}

void BackgroundScroll::OnDisabled() {
    for (SpriteRenderer* picture : backgroundSpriteRenderers)
        if (picture)
            Tweens::Kill(picture);
    for (Tween& tween : _bonFireFadeTweens)
        tween.Kill();
}

void BackgroundScroll::InitPos() {
    // The middle tile lies at x 0 and its neighbours one width to each side, at -20.85 and 20.85
    // with the default width.
    for (size_t i = 0; i < backgrounds.size(); ++i)
        backgrounds[i]->SetPosition({(float(i) - 1) * backgroundWidth, 3.5f, 0});
}

Vec3 BackgroundScroll::ScreenToPlanePos(Vec2 pixel) {
    Camera* camera = vn::MainCameraOrFirst();
    // Without a camera the origin is clamped instead, so callers still get a point within the
    // field.
    return Mover::ClampWorldPos(camera ? camera->ScreenToGround(pixel) : Vec3());
}

BackgroundScroll::WorldBoundary BackgroundScroll::GetWorldBoundary(int line) {
    Camera* camera = vn::MainCameraOrFirst();
    float y = (camera ? camera->WorldToScreen({0, 0, 1}).y : 0) + float(line) * 40;
    int width = int(Screen::size.x);
    auto at = [&](int x) { return ScreenToPlanePos({float(x), y}); };
    // The order must match the fields of WorldBoundary, as the values are assigned by position.
    // The far points start 100 pixels outside the screen, but they pass through the clamp as well.
    return {at(width / 2),     at(0),           at(width),
            at(-100),          at(width + 100), at(width / 3),
            at(2 * width / 3), at(width / 4),   at(3 * width / 4)};
}

void BackgroundScroll::SetColors(const std::function<Color(const Color* own)>& choose, float dur,
                                 float delay) {
    for (SpriteRenderer* picture : backgroundSpriteRenderers) {
        if (!picture)
            continue;
        // Two colour tweens on one sprite would fight each other, so the older one goes first.
        Tweens::Kill(picture);
        auto own = spriteOriColors.find(picture->InstanceId());
        // A sprite without a recorded colour hands null to `choose`, which must cope with it.
        Color color = choose(own == spriteOriColors.end() ? nullptr : &own->second);
        Tween tween = TweenVnExtension::DOColor(picture, color, dur)
                          .SetEase(Ease::Linear)
                          .SetDelay(delay)
                          .SetTarget(picture);
        // With no time to pass, the colour is applied within this call instead of being left to
        // the tween's next update.
        if (dur == 0 && delay == 0)
            tween.Complete();
    }
}

void BackgroundScroll::ShowBonFire(const std::vector<Ref<AttributeContainer>>&, bool show,
                                   bool immediate) {
    // Asking again for the state already shown changes nothing, so a burning fire isn't lit twice.
    if (show == showedBonFire)
        return;
    showedBonFire = show;
    // The exchange leaves the list empty for the fades that Light or PutOut adds next.
    for (Tween& tween : std::exchange(_bonFireFadeTweens, {}))
        tween.Kill();
    _lightTween.Kill();
    float seconds = immediate ? 0 : 0.3f;
    if (show)
        Light(seconds);
    else
        PutOut(seconds);
    // Has to come last: the fades, and the callback that PutOut hangs on the first one, exist only
    // now. The flicker is not in this list, as a tween that loops for ever has no end to jump to.
    if (immediate)
        for (Tween& tween : _bonFireFadeTweens)
            tween.Complete();
}

void BackgroundScroll::Light(float seconds) {
    BackgroundScrollManager& manager = *BackgroundScrollManager::Instance;
    manager.SetNightColor(seconds, 0);
    // The fire is placed in the middle of what the screen shows now, not in the middle of the
    // strip.
    float middle = GetWorldBoundary(0).center.x;
    SceneObject* fire = nullptr;
    if (manager.bonfirePool->TryGetNextObject(fire, manager.object))
        fire->SetPosition({middle, 0, 2.5f});
    bonFire = fire;
    for (EffectPlayer* flame : fire->GetComponentsInChildren<EffectPlayer>(true)) {
        // Flames named "bonfire" fade in from nothing and are the ones PutOut fades away. Of the
        // others, only the first gets the flicker, because _lightTween is active from then on.
        if (flame->object->name == "bonfire") {
            flame->alpha = 0;
            _bonFireFadeTweens.push_back(DOFade(flame, 1, seconds));
        } else if (!_lightTween.IsActive()) {
            flame->object->SetActive(true);
            // Swings for ever between the flame's alpha and 98% of it, 0.35 seconds each way,
            // until ShowBonFire kills it.
            _lightTween = DOFade(flame, flame->alpha * 0.98f, 0.35f)
                              .SetEase(Ease::InOutFlash)
                              .SetLoops(-1, TweenLoop::yoyo);
        }
    }
    // Must be read before the loop below swaps the materials. One material stands for the whole
    // strip: PutOut gives the first sprite's to the others too.
    if (!backgroundSpriteRenderers.empty())
        _oriBackgroundMat = backgroundSpriteRenderers.front()->SharedMaterial();
    for (SpriteRenderer* picture : backgroundSpriteRenderers)
        if (picture && picture->object->name != "Dark" && manager.litSpriteMaterial)
            picture->SetSharedMaterial(manager.litSpriteMaterial);
    SceneObject* fireflies = nullptr;
    if (manager.fireflyPool->TryGetNextObject(fireflies, manager.object))
        fireflies->SetPosition({middle, 3.61f, -5.5f});
    _firefly = fireflies;
}

void BackgroundScroll::PutOut(float seconds) {
    BackgroundScrollManager::Instance->SetNormalColor(seconds, 0);
    for (SpriteRenderer* picture : backgroundSpriteRenderers)
        if (picture)
            picture->SetSharedMaterial(_oriBackgroundMat);
    if (!bonFire)
        return;
    for (EffectPlayer* flame : bonFire->GetComponentsInChildren<EffectPlayer>(true))
        if (flame->object->name == "bonfire")
            _bonFireFadeTweens.push_back(DOFade(flame, 0, seconds));
    // Without a fade there is nothing to hang the callback on, and front() of an empty list is
    // undefined.
    if (_bonFireFadeTweens.empty())
        return;
    // The fades all last equally long, so the end of the first stands for the end of all. The
    // objects are captured by value, because a later Light puts new ones into the members.
    _bonFireFadeTweens.front().OnComplete([fire = bonFire, fireflies = _firefly] {
        for (const Ref<SceneObject>& gone : {fire, fireflies})
            if (gone)
                gone->SetActive(false);
    });
}
