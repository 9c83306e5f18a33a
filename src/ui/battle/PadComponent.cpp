/*
 * Turns the drag of one finger into movement for InputSystem. A press stores the finger's id and
 * the point where the pull began; OnFrame then looks that finger up, converts its distance from
 * that point and moves the knob. Lifting the finger, leaving the area, disabling, resizing and
 * opening a frame all end in Release, which puts ring, knob and area back to rest. OnResizeScreen
 * measures that rest, so it has to run before the first Release.
 */
#include "ui/battle/PadComponent.h"

#include <algorithm>
#include <cmath>

#include "battle/stage/StageSystem.h"
#include "battle/units/InputSystem.h"
#include "core/present/TweenShortcuts.h"
#include "data/GameConst.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/widgets/SafeAreaPanel.h"
#include "ui/guide/GuideManager.h"

REGISTER_COMPONENT(PadComponent)

namespace {
constexpr float deadZone = 11, steering = 22, longestPull = 50;
constexpr float heightAtRest = 0.85f;  // of the screen that takes presses
constexpr float restAlpha = 0.3f;
}  // namespace

// Beyond the dead zone the movement has a length of 22, while the knob follows between 22 and 50
// pixels. A pull of (60, 80) is 100 long with direction (0.6, 0.8): the movement is (13.2, 17.6)
// and the knob stops at (30, 40).
PadComponent::Pull PadComponent::GetPull(Vec2 distance) {
    float length = std::hypot(distance.x, distance.y);
    // Up to 11 pixels the knob follows the finger but nothing moves. This also keeps a length of
    // zero away from the division below.
    if (length <= deadZone)
        return {{}, distance};
    Vec2 direction = distance / length;
    return {direction * steering, direction * std::clamp(length, steering, longestPull)};
}

void PadComponent::OnCreated() {
    instance = this;
    _oriSiblingIdx = object->SiblingIndex();
    InputSystem::hasPad = true;
    Input::multiTouch = true;
}

void PadComponent::OnFirstRun() {
    VfxUtil::eventResizeScreenNextFrame.Add(this, &PadComponent::OnResizeScreen);
    OnResizeScreen();
    // Not before the ring's place of rest is known: a popup of the title would send it there.
    BackButtonManager::eventFrameOpened.Add(this, &PadComponent::OnFrameOpened);
    FadeRing(0.75f);
}

void PadComponent::OnDisabled() {
    if (isPointerDown)
        Release();
}

void PadComponent::OnDestroyed() { InputSystem::hasPad = InputSystem::isPadDown = false; }

void PadComponent::OnResizeScreen() {
    // Letting go first brings the ring back to rest; otherwise its position under the finger would
    // be taken for the place of rest below.
    if (isPointerDown)
        Release();
    SceneObject* canvas = object->GetComponentInParent<Canvas>()->Root().object;
    _canvasSize = canvas->rect->Size();
    auto* safeArea = canvas->GetComponentInChildren<SafeAreaPanel>(true);
    // The strip right of the safe area: an anchor of 0.95 on a canvas 1000 wide gives 50.
    _safeAreaRightOffset =
        safeArea ? (1 - safeArea->object->rect->AnchorMax().x) * _canvasSize.x : 0;
    _padOutAncPos = padBack->AnchoredPosition();
    padBackOriSize = {_canvasSize.x - _padOutAncPos.x,
                      _canvasSize.y * heightAtRest - _padOutAncPos.y};
    padBack->SetSizeDelta(padBackOriSize);
    oriPosPad = padOut->Position();
    moveBeginPos = oriPosPad;
}

void PadComponent::OnPointerDown(PointerEvent& event) {
    bool isAnothers = isPointerDown && !Holds(event);
    // A second finger is ignored while one holds the stick, and without a running chapter there is
    // nobody to steer.
    if (!interactable || isAnothers || !StageSystem::instance ||
        !StageSystem::instance->currentChapterData)
        return;
    if (GuideManager::instance)
        GuideManager::instance->OnPadPressed();
    isPointerDown = InputSystem::isPadDown = true;
    // While held, the area reaches the full height instead of 85 percent, so the finger can wander
    // further up before OnPointerExit lets go.
    padBack->SetSizeDelta(
        {_canvasSize.x - _padOutAncPos.x - _safeAreaRightOffset, _canvasSize.y - _padOutAncPos.y});
    moveBeginPos = {event.position.x, event.position.y, 0};
    padOut->SetPosition(moveBeginPos);
    padTouchId = event.pointerId;
    ShowRing();
}

void PadComponent::ShowRing() {
    // Ends a fade that is running or still waiting, which would otherwise lower the alpha again.
    // It is found by the target that FadeRing gives it.
    Tweens::Kill(padOut);
    padOut->GetComponent<CanvasGroup>()->alpha = 1;
}

void PadComponent::FadeRing(float delay) {
    Tweens::Kill(padOut);
    TweenVnExtension::DOFade(padOut->GetComponent<CanvasGroup>(), 0, 0.5f)
        .SetDelay(delay)
        .SetTarget(padOut);
}

void PadComponent::SetPadInPosition(float x, float y) {
    padIn->SetPosition(moveBeginPos + Vec3{x, y, 0});
}

void PadComponent::SetPadInPositionByKey(float x, float y) {
    ShowRing();
    moveBeginPos = oriPosPad;
    SetPadInPosition(x, y);
    // A direction shorter than 0.00001 counts as no key and lets go.
    if (x * x + y * y < 1e-10f)
        Release();
}

void PadComponent::OnTeleportEnd_FadeEnd() {
    ShowRing();
    FadeRing(0.75f);
}

void PadComponent::OnFrame() {
    // The faint stick is the ring's counterpart: 0.3 while the ring is gone, 0.15 at half its
    // alpha, 0 when it is fully shown.
    if (padRest)
        padRest->alpha = restAlpha * (1 - padOut->GetComponent<CanvasGroup>()->alpha);
    if (!isPointerDown || !StageSystem::instance->currentChapterData)
        return;
    const Input::Pointer* pointer = Input::FindPointer(padTouchId >= 0 ? padTouchId : -1);
    // A finger that is gone without having been lifted here lets go too.
    if (!interactable || !pointer)
        return Release();
    Pull pull = GetPull(pointer->position - Vec2{moveBeginPos.x, moveBeginPos.y});
    InputSystem::instance->SetPadMovement(pull.movement.x, pull.movement.y);
    SetPadInPosition(pull.knob.x, pull.knob.y);
}

void PadComponent::Release() {
    isPointerDown = InputSystem::isPadDown = false;
    padTouchId = -1;
    padBack->SetSizeDelta(padBackOriSize);
    moveBeginPos = oriPosPad;
    padOut->SetPosition(oriPosPad);
    padIn->SetLocalPosition({});
    object->SetSiblingIndex(_oriSiblingIdx);
    FadeRing(0.2f);
}

void PadComponent::OnPointerUp(PointerEvent& event) {
    if (Holds(event))
        Release();
}

// A finger that slides over buttons is still within the area, and goes on steering.
void PadComponent::OnPointerExit(PointerEvent& event) {
    // The event alone does not end the pull: the position must really lie outside the area, and no
    // guide may be holding the pad.
    if (Holds(event) && !padBack->WorldBox().Contains(event.position) &&
        !(GuideManager::instance && GuideManager::instance->HoldsPad()))
        Release();
}

void PadComponent::OnFrameOpened() {
    Release();
    // Release clears the flags but leaves the last movement as it is, so it is set to zero here.
    if (InputSystem* input = InputSystem::instance)
        input->SetPadMovement(0, 0);
}
