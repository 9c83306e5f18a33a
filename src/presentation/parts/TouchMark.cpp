/*
 * Every enabling starts the ring afresh; it then grows and fades on real time until the object
 * switches itself off.
 */
#include "presentation/parts/TouchMark.h"

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_COMPONENT(TouchMark)

namespace {
constexpr float seconds = 0.35f;
constexpr float smallest = 0.35f;  // of its full size, at the moment of the touch
}  // namespace

void TouchMark::OnEnabled() {
    time = 0;
    Show();
}

void TouchMark::OnFrame() {
    time += Clock::RealDelta();
    if (time < seconds)
        Show();
    else
        object->SetActive(false);
}

void TouchMark::Show() {
    float left = 1 - time / seconds;
    // Squaring makes it spread fast and settle slowly. At the touch left is 1 and the size 0.35;
    // halfway left is 0.5 and the size already 1 - 0.65 * 0.25, about 0.84.
    float size = Lerp(1, smallest, left * left);
    ring->alpha = left;
    ring->object->SetLocalScale({size, size, 1});
}
