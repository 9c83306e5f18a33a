/*
 * Moves the object along a sine of the real time, from half the height below its place to half
 * above.
 */
#include "ui/framework/widgets/Bob.h"

#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

REGISTER_COMPONENT(Bob)

void Bob::OnFrame() {
    float now = height / 2 * float(std::sin(Clock::RealTime() / seconds * 2 * Pi));
    RectTransform& rect = *object->rect;
    // Adds only the change since the last frame, so that others can move the object while it
    // floats.
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{0, now - std::exchange(raised, now)});
}
