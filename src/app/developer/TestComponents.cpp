/*
 * Small trial components, each working on its own and driven by clicks, key presses or frames.
 * Only TestComponent reaches beyond its scene objects: it can pause the shared clock, and it lifts
 * that pause when it is destroyed.
 */
#include "app/developer/TestComponents.h"

#include "core/log/Vn.h"
#include "core/present/Sparkle.h"
#include "core/present/TweenVnExtension.h"
#include "engine/app/Screen.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/world/Camera.h"

REGISTER_COMPONENT(TestComponent)
REGISTER_COMPONENT(VnTest)
REGISTER_COMPONENT(CompTest)
REGISTER_COMPONENT(DiceTest)
REGISTER_COMPONENT(EventHandlerCompTest)
REGISTER_COMPONENT(P2DRaycastRecvTest)

namespace {
// Pause and Resume must be given the same reason, hence one constant for both.
constexpr const char* frozenReason = "frozen by a developer";
}

void TestComponent::OnCreated() {
    if (toggleButton)
        toggleButton->eventClick.Add(this, &TestComponent::OnClickToggle);
}

void TestComponent::OnClickToggle() {
    // Without an object, a further click pauses again under the same reason and doesn't resume.
    if (toggleObject)
        toggleObject->SetActive(!toggleObject->ActiveSelf());
    else
        Clock::Pause(frozenReason);
}

void TestComponent::OnDestroyed() { Clock::Resume(frozenReason); }

void VnTest::OnCreated() { Screen::targetFrameRate = 60; }

void VnTest::OnFrame() {
    // The step is turned by the object's own rotation, so "right" is its local x axis. At .3 units
    // per second of game time the speed doesn't depend on the frame rate.
    if (testObj)
        testObj->SetPosition(testObj->Position() +
                             testObj->Rotation() * Vec3{.3f * Clock::GameDelta(), 0, 0});
    if (Input::KeyPressed(Key::Zero))
        OnClickUIButton();
}

void VnTest::OnClickUIButton() {
    Ref<Camera> camera = vn::MainCameraOrFirst();
    // Jumps to a value between 5 and 10, from which the tween then starts. Both lambdas hold their
    // own copy of the camera reference, since they are still called after this method has
    // returned.
    camera->colorShift = 5 + 5 * Random::sights.Range(0.f, 1.f);
    TweenVnExtension::SetLifeCycleTo(
        Tween::To([camera] { return camera->colorShift; },
                  [camera](float shift) { camera->colorShift = shift; }, .2f, .3f, ClockKind::game),
        object);
}

void CompTest::OnPointerDown(PointerEvent&) {
    TweenVnExtension::DOSparkle(object, {.duration = .5f, .ease = Ease::OutCubic});
}
