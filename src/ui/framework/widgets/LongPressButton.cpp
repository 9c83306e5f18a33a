/*
 * Measures how long a button is held and which way a drag went. A press arms a countdown that
 * OnFrame runs down in real time; at its end OnLongPress runs once, then WhileLongPressed in each
 * frame until EndPress. The derived classes only fill in these two hooks. The swipe part is
 * separate: it keeps the way of the latest drag and sorts it into one of four directions when the
 * drag ends.
 */
#include "ui/framework/widgets/LongPressButton.h"

#include <cmath>

#include "battle/units/InputSystem.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(LongPress)
REGISTER_COMPONENT(LongPressButton)
REGISTER_COMPONENT(LongPressInvoke)
REGISTER_COMPONENT(SwipeDetector)

void LongPress::OnPointerDown(PointerEvent& event) {
    if (event.IsSecondary())
        return;
    isPointerDown = true;
    longPressTriggered = false;
    remainPressCheckTime = pressTime;
    pointerId = event.pointerId;
}

bool LongPress::IsLetGo(int pointerId) {
    const Input::Pointer* pointer = Input::FindPointer(pointerId);
    return pointer && pointer->released;
}

void LongPress::OnFrame() {
    // While the button is not interactable the countdown stands still; it does not start anew.
    if (!isPointerDown || !button->interactable || IsLetGo(pointerId))
        return;
    if (!longPressTriggered) {
        remainPressCheckTime -= Clock::RealDelta();
        if (remainPressCheckTime > 0)
            return;
        longPressTriggered = true;
        eventStartLongPress();
        OnLongPress();
    }
    // The first click may have ended the press, or have used up what the button spends.
    if (longPressTriggered && button && button->interactable)
        WhileLongPressed();
}

void LongPress::EndPress() {
    isPointerDown = false;
    // An exit followed by a release ends the press twice, but the exchange lets the end be told
    // once, and not at all if the hold was too short.
    if (std::exchange(longPressTriggered, false))
        eventEndLongPress();
}

void LongPress::Touch() const {
    Vec2 at = EventSystem::PointerPosition(pointerId);
    if (InputSystem::instance)
        InputSystem::instance->SetTouch({at.x, at.y, 0});
}

void LongPressButton::OnLongPress() {
    button->Click();
    Touch();
    // WhileLongPressed already runs in this same frame, so the first tick must be set here.
    remainPressTick = funcTick;
}

void LongPressButton::WhileLongPressed() {
    remainPressTick -= Clock::RealDelta();
    if (remainPressTick > 0)
        return;
    button->Click();
    Touch();
    // Adding instead of setting carries the overshoot over: a tick of .05 that ends at -.01 leaves
    // .04 until the next click.
    remainPressTick += funcTick;
}

// Not by the place of the release: a window that loses the pointer lets it go far outside.
void SwipeDetector::OnEndDrag(PointerEvent&) {
    // A drag that came back to its start has no direction to divide out; the zero vector then
    // counts as Down.
    float length = way.Length();
    OnSwipe(GetDragDirection(length > 1e-5f ? way / length : Vec2{}));
}

DraggedDirection SwipeDetector::GetDragDirection(Vec2 direction) {
    // The longer axis wins, and a tie goes to the vertical one: (3, -2) is Right, (2, -2) is Down.
    if (std::abs(direction.x) > std::abs(direction.y))
        return direction.x > 0 ? DraggedDirection::Right : DraggedDirection::Left;
    return direction.y > 0 ? DraggedDirection::Up : DraggedDirection::Down;
}
