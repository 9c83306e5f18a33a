/*
 * Watches the screen for changes of size and orientation and tells its listeners, applies the
 * chosen frame rate, and plays short effects on bodies and on the camera. A change seen in a frame
 * is announced at once and again one frame later, for listeners that must measure the new layout.
 * Effects on a body work on a list from TakeRenderers, which has to be given back to
 * ReleaseRenderers. The events and the last camera shake are static and shared by all, so they are
 * reset when the program loads.
 */
#include "presentation/view/VfxUtil.h"

#include "battle/units/Effect.h"
#include "battle/units/Mover.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/log/Vn.h"
#include "core/present/RendererExtensions.h"
#include "core/present/TweenBehaviourExtension.h"
#include "core/present/VnColor.h"
#include "engine/app/Screen.h"
#include "engine/base/ProgramLoad.h"
#include "engine/res/Preferences.h"
#include "engine/scene/SceneFile.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"
#include "player/PlayerView.h"
#include "player/RemoteConfig.h"
#include "presentation/ViewSettings.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/view/ScreenFit.h"
#include "presentation/view/ShakePosition.h"

REGISTER_COMPONENT(VfxUtil)

using namespace TweenVnExtension;

namespace {
void ClearEvents() {
    VfxUtil::eventResizeScreen.Clear();
    VfxUtil::eventChangeOrientation.Clear();
    VfxUtil::eventResizeScreenNextFrame.Clear();
    VfxUtil::eventChangeOrientationNextFrame.Clear();
}

// The last shake of anybody, so that a crowd of critical hits doesn't keep the picture trembling.
struct LastShake {
    Tween tween;
    // Zero lets the first shake through, as any real one is stronger.
    float strength = 0;
    double began = -1;
} lastShake;
// In seconds of real time, so the speed of the game doesn't stretch it.
constexpr double calmBetweenShakes = 0.25;

const AtProgramLoad reset(100, [] {
    VfxUtil::deviceOrientation = DeviceOrientation::Unknown;
    ClearEvents();
    lastShake = {};
});

bool IsLandscape(DeviceOrientation orientation) {
    return orientation == DeviceOrientation::LandscapeLeft ||
           orientation == DeviceOrientation::LandscapeRight;
}

void Flash(SceneObject* unit, const VfxUtil::Renderers& renderers, Color color, float amount,
           float duration, bool killExistTween) {
    ShowAniSparkleFlash(unit, renderers, color, amount, duration, killExistTween);
}

// Copies that may be seen through, drawn behind everything solid.
void MakeTransparent(const VfxUtil::Renderers& renderers) {
    for (Drawable* renderer : renderers)
        if (renderer)
            SetRenderMode(renderer->OwnMaterial(), TransparentWithZWrite);
}
}  // namespace

void VfxUtil::OnCreated() {
    // Static events outlive the component. Whoever listens must subscribe after this, or the
    // subscription is lost; the component's own follows in OnFirstRun.
    ClearEvents();
    Instance = this;
    currentOrientation = deviceOrientation;
}

void VfxUtil::OnFirstRun() {
    eventResizeScreen.Add(this, &VfxUtil::OnResizeScreen);
    // Taken here so that the first check doesn't report a change that never happened.
    currentScreenWidth = int(Screen::size.x);
    currentScreenHeight = int(Screen::size.y);
    screenBounds = {0, 0, Screen::size.x, Screen::size.y};
    ScreenFit::ChangeCameraSize(Screen::size.x / Screen::size.y, ScreenFit::baseRatio);
    // Runs now and again whenever the remote configuration arrives. Calling ChangeFPS with the
    // saved choice, or Medium if none is saved, puts the new numbers into force at once.
    auto takeFrameRates = [] {
        FPSLow = RemoteConfig::current.fpsLow;
        FPSMedium = RemoteConfig::current.fpsMedium;
        FPSHigh = RemoteConfig::current.fpsHigh;
        ChangeFPS(FPSType(Preferences::GetInt("__fpsType__", int(FPSType::Medium))));
    };
    takeFrameRates();
    PlayerView::eventRemoteConfig.Add(this, takeFrameRates);
}

void VfxUtil::OnDestroyed() { eventResizeScreen.Remove(this, &VfxUtil::OnResizeScreen); }

// Looks at the size first, then at the orientation. When both change in one frame, _onResizeCalled
// keeps the turn from announcing the resize a second time.
void VfxUtil::CheckScreenResize() {
    if (int(Screen::size.x) != currentScreenWidth || int(Screen::size.y) != currentScreenHeight) {
        _onResizeCalled = true;
        EmitEventScreenResize();
    }
    DeviceOrientation now = deviceOrientation;
    // Unknown is passed over, so the last known orientation stays.
    if (now != DeviceOrientation::Unknown && now != currentOrientation) {
        // Half a turn keeps the size, but the notch is on the other side.
        if (IsLandscape(now) && IsLandscape(currentOrientation) && !_onResizeCalled)
            EmitEventScreenResize();
        currentOrientation = deviceOrientation;
        eventChangeOrientation(currentOrientation);
        DONextFrame(this, [this] { eventChangeOrientationNextFrame(currentOrientation); });
    }
    _onResizeCalled = false;
}

void VfxUtil::EmitEventScreenResize() {
    // Stored before the event goes out, so listeners read the new size and the next frame doesn't
    // announce it again.
    currentScreenWidth = int(Screen::size.x);
    currentScreenHeight = int(Screen::size.y);
    screenBounds = {0, 0, Screen::size.x, Screen::size.y};
    eventResizeScreen(currentScreenWidth, currentScreenHeight);
}

void VfxUtil::OnResizeScreen(int, int) {
    // The camera position for the text meshes is set up before the late listeners are called.
    DONextFrame(this, [] {
        TextMeshValue::SetupTextMeshCameraPos();
        eventResizeScreenNextFrame();
    });
    ScreenFit::ChangeResolution(Screen::size.x, Screen::size.x / Screen::size.y,
                                ScreenFit::baseRatio, true);
}

void VfxUtil::ChangeFPS(FPSType fpsType) {
    // Saved under the same key that OnFirstRun reads, so the choice lasts beyond this run.
    Preferences::SetInt("__fpsType__", int(fpsType));
    switch (fpsType) {
        case FPSType::Low:
            Screen::targetFrameRate = FPSLow;
            break;
        case FPSType::Medium:
            Screen::targetFrameRate = FPSMedium;
            break;
        case FPSType::High:
            Screen::targetFrameRate = FPSHigh;
            break;
    }
}

// The path must name a template that carries an Effect.
Effect& VfxUtil::ShowEffect(const std::string& path, Vec3 position) {
    return Effect::Spawn(*Templates::Get(path)->GetComponent<Effect>(), position);
}

// The shared materials are saved before ResetEffects touches the renderers. Each list taken needs
// one call of ReleaseRenderers.
VfxUtil::Renderers VfxUtil::TakeRenderers(SceneObject* body) {
    Renderers renderers = body->GetComponentsInChildren<Drawable>(true);
    for (Drawable* renderer : renderers)
        RendererExtensions::SaveSharedMaterials(renderer);
    ResetEffects(body, renderers);
    return renderers;
}

void VfxUtil::ReleaseRenderers(const Renderers& renderers) {
    for (Drawable* renderer : renderers)
        RendererExtensions::DisposeSharedMaterials(renderer);
}

void VfxUtil::ShowSpecialSkillEffect(SceneObject* unit, const Renderers& renderers, float duration,
                                     bool killExistTween) {
    constexpr float glow = 1.4142135f;
    Color ivory = VnColor::Ivory;
    // The four channels grow by the same factor, so the tint stays ivory but brighter. It is laid
    // on at 0.4, where a blow uses the full 1.
    Flash(unit, renderers, {ivory.r * glow, ivory.g * glow, ivory.b * glow, ivory.a * glow}, 0.4f,
          duration, killExistTween);
}

void VfxUtil::ShowDamagedSkillEffect(SceneObject* unit, const Renderers& renderers, float duration,
                                     bool killExistTween) {
    Flash(unit, renderers, VnColor::BestRed, 1, duration, killExistTween);
}

void VfxUtil::ShowAppearEffect(SceneObject* unit, const Renderers& renderers, float duration) {
    if (!unit)
        return;
    // Sets no starting alpha, unlike ShowDisappearEffect, so the body must already be faded when
    // this is called.
    MakeTransparent(renderers);
    ShowAniAlphaAmount(unit, renderers, 1, duration, Ease::InCubic, true);
    // Waits about one frame of 1/60 s longer than the fade, so a fade of 0.5 s is followed at
    // 0.516 s by the return to the shared materials. Drawables may go in the meantime, hence the
    // test for each.
    VnDelayCall(unit, duration + 0.016f, [renderers] {
        for (Drawable* renderer : renderers)
            if (renderer)
                RendererExtensions::RevertToSharedMaterials(renderer);
    });
}

void VfxUtil::ShowDisappearEffect(SceneObject* unit, const Renderers& renderers, float duration,
                                  float targetAlpha, Ease ease) {
    if (!unit)
        return;
    MakeTransparent(renderers);
    // Starts from fully visible, whatever an earlier fade left behind. Nothing here turns the
    // materials back afterwards.
    SetAlphaAmount(unit, renderers, 1);
    ShowAniAlphaAmount(unit, renderers, targetAlpha, duration, ease, true);
}

void VfxUtil::ShowDarkenEffect(SceneObject* unit, const Renderers& renderers) {
    ShowAniDarken(unit, renderers, 0.6f, 1);
}

void VfxUtil::ShowUnDarkenEffect(SceneObject* unit, const Renderers& renderers) {
    ShowAniDarken(unit, renderers, 0, 1);
}

void VfxUtil::ShowFallDownEffect(SceneObject* transform) {
    if (!transform)
        return;
    Ref<SceneObject> fallen = transform;
    // The goal is fixed now: a body at height 1.5 sinks to -2.5. The setter reads the place again
    // at each step, so movement along x and z in the meantime is kept.
    float low = transform->LocalPosition().y - 4;
    Tween::To([fallen] { return fallen->LocalPosition().y; },
              [fallen](float y) {
                  Vec3 place = fallen->LocalPosition();
                  fallen->SetLocalPosition({place.x, y, place.z});
              },
              low, 1.5f, ClockKind::game)
        .SetEase(Ease::InQuad)
        .SetTarget(transform);
}

void VfxUtil::ResetEffects(SceneObject* unit, const Renderers& renderers) {
    ResetDarken(unit, renderers);
    ResetSparkleFlash(unit, renderers);
    SetAlphaAmount(unit, renderers, 1);
}

Tween VfxUtil::MakeShakeEffect(Tween shakeTween, bool isHighRank, bool isCritical) {
    if ((!isHighRank && !isCritical) || ViewSettings::IsPowerSaving() || !ViewSettings::showFx)
        return shakeTween;
    // High rank and critical give 0.6, high rank alone 0.3, critical alone 0.2.
    float strength = isHighRank ? (isCritical ? 0.6f : 0.3f) : 0.2f;
    // Drops a shake that follows too closely on one at least as strong. A 0.2 coming 0.1 s after a
    // 0.3 is left out, while a 0.6 goes through. A caller whose own shake still runs isn't held
    // back and starts it over.
    if (!shakeTween.IsActive() && strength <= lastShake.strength &&
        Clock::RealTime() - lastShake.began < calmBetweenShakes)
        return shakeTween;
    shakeTween.Kill(true);
    return ShakeCameraRig(strength, 0.1f, isHighRank ? 90 : 50);
}

Tween VfxUtil::ShakeCameraRig(float strength, float duration, float randomness) {
    Camera* camera = vn::MainCameraOrFirst();
    // The parent is shaken rather than the camera, so the camera's own local place isn't touched.
    Ref<SceneObject> rig = camera ? camera->object->Parent() : nullptr;
    if (!rig || ViewSettings::IsPowerSaving() || !ViewSettings::showFx)
        return {};
    // The old shake must end and the rig go back to zero before the new one begins, because
    // ShakePosition takes the place it finds as the one to return to. Otherwise a half-finished
    // swing would stay as a lasting shift.
    lastShake.tween.Kill(true);
    rig->SetLocalPosition({});
    Tween shake = ShakePosition(rig, duration, ClockKind::game, {strength, 10, randomness});
    shake.SetEase(Ease::OutCubic).OnComplete([rig] {
        if (rig)
            rig->SetLocalPosition({});
    });
    // Remembered for direct calls too, so a big tremble also quiets the weaker blows that follow
    // it.
    lastShake = {shake, strength, Clock::RealTime()};
    return shake;
}

void VfxUtil::ShowTeleportBeam(AttributeContainer& attr, float delay, float seconds) {
    if (!teleportEffectPrefab || ViewSettings::IsUnseen())
        return;
    Ref<AttributeContainer> unit = &attr;
    DelayCallTween(this, delay, ClockKind::game, [this, unit, seconds] {
        // The unit may have gone during the delay; then no beam is made.
        if (!unit)
            return;
        SceneObject& beam =
            Instantiate(*teleportEffectPrefab, unit->Position(), Quat(), unit->object);
        beam.SetLocalScale({0.5f, 1.5f, 0.5f});
        Ref<SceneObject> made = &beam;
        DelayCallTween(this, seconds, ClockKind::game, [made] {
            // The beam hangs on the unit and may have gone before its time is up.
            if (made)
                made->Destroy();
        });
    });
}

// On leaving, the beam starts at once and lasts 0.5 s, as long as the flag. On arriving, the flag
// falls after 0.45 s, while the beam comes after 0.1 s and stays for 3 s, so the hero is free long
// before it fades.
void VfxUtil::ShowTeleportEffectForPlayer(bool start, AttributeContainer* attr) {
    if (!attr || !attr->mover)
        return;
    constexpr float disappearSeconds = 0.5f;
    Ref<Mover> mover = attr->mover;
    // Set and cleared apart from the beam, so the flag runs its course even where ShowTeleportBeam
    // draws nothing.
    mover->isTeleporting = true;
    DelayCallTween(this, start ? disappearSeconds : 0.45f, ClockKind::game, [mover] {
        if (mover)
            mover->isTeleporting = false;
    });
    ShowTeleportBeam(*attr, start ? 0 : 0.1f, start ? disappearSeconds : 3);
}
