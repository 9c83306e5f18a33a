/*
 * Keeps a value between two ends and shows it by moving anchors. A press or drag goes through
 * Follow, which turns the pixel into a share of the trough and that into a value; Set bounds it
 * and raises the event. Show reads the value each frame, so silent changes appear as well.
 */
#include "engine/ui/Slider.h"

#include <cmath>

REGISTER_COMPONENT(Slider)

float Slider::Bounded(float v) const {
    v = Clamp(v, minValue, maxValue);
    // Halves round away from zero: 2.5 becomes 3.
    return wholeNumbers ? std::round(v) : v;
}

float Slider::NormalizedValue() const {
    // From 2 to 10, a value of 4 gives .25. An empty range gives 0 instead of dividing by zero.
    return maxValue > minValue ? Clamp01((value - minValue) / (maxValue - minValue)) : 0;
}

void Slider::Set(float newValue) {
    // Bounded before the comparison, so dragging on beyond an end raises no further events.
    newValue = Bounded(newValue);
    if (newValue == value)
        return;
    value = newValue;
    eventValueChanged(value);
}

void Slider::Show() {
    Selectable::Show();
    float at = NormalizedValue();
    bool upright =
        direction == SliderDirection::bottomToTop || direction == SliderDirection::topToBottom;
    bool reversed =
        direction == SliderDirection::rightToLeft || direction == SliderDirection::topToBottom;
    float place = reversed ? 1 - at : at;
    // Changes the anchors along the slider only and leaves those across it alone; a slider at rest
    // writes nothing.
    auto hang = [&](RectTransform* rect, float low, float high) {
        if (!rect)
            return;
        Vec2 min = rect->AnchorMin(), max = rect->AnchorMax();
        (upright ? min.y : min.x) = low;
        (upright ? max.y : max.x) = high;
        if (min != rect->AnchorMin() || max != rect->AnchorMax())
            rect->SetAnchors(min, max);
    };
    // At .3 the fill spans 0 to .3, or .7 to 1 when reversed; the handle stands at .3 or .7.
    hang(fillRect, reversed ? place : 0, reversed ? 1 : place);
    hang(handleRect, place, place);
}

void Slider::Follow(Vec2 pixel) {
    RectTransform* trough = object->rect;
    // The handle's anchors are fractions of its parent, so measuring there brings the knob under
    // the pointer.
    if (handleRect && handleRect->object->Parent() && handleRect->object->Parent()->rect)
        trough = handleRect->object->Parent()->rect;
    Rect rect = trough->LocalRect();
    Vec2 local = trough->FromScreen(pixel);
    bool upright =
        direction == SliderDirection::bottomToTop || direction == SliderDirection::topToBottom;
    float length = upright ? rect.height : rect.width;
    if (length <= 0)
        return;
    // Both are relative to the pivot. In a trough 200 wide with its pivot in the middle, x is
    // -100, so a local 50 gives .75, or .25 when reversed.
    float at = Clamp01(upright ? (local.y - rect.y) / length : (local.x - rect.x) / length);
    if (direction == SliderDirection::rightToLeft || direction == SliderDirection::topToBottom)
        at = 1 - at;
    Set(minValue + (maxValue - minValue) * at);
}

void Slider::OnPointerDown(PointerEvent& event) {
    // Has to come first, as it decides what IsPressed answers.
    Selectable::OnPointerDown(event);
    if (!IsPressed())
        return;
    event.dragging = true;  // from the first pixel, unlike a list
    Follow(event.position);
}

void Slider::OnDrag(PointerEvent& event) {
    if (IsInteractable() && !event.IsSecondary())
        Follow(event.position);
}
