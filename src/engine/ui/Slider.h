#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Selectable.h"

ENUM(SliderDirection, leftToRight, rightToLeft, bottomToTop, topToBottom)

// A value between two ends, set by dragging a knob.
class Slider : public Selectable, public DragHandler {
    COMPONENT(Slider, Selectable, value, minValue, maxValue, wholeNumbers, direction, fillRect,
              handleRect)

    float Value() const { return value; }
    float NormalizedValue() const;
    void Set(float newValue);  // raises the event when it differs
    void SetSilently(float newValue) { value = Bounded(newValue); }

    Event<float> eventValueChanged;

    float minValue = 0, maxValue = 1;
    bool wholeNumbers = false;
    SliderDirection direction = SliderDirection::leftToRight;
    Ref<RectTransform> fillRect;    // reaches from the start to the value within its parent
    Ref<RectTransform> handleRect;  // stands at the value within its parent

    void Show() override;
    void OnPointerDown(PointerEvent& event) override;
    bool TakesQuickPresses() const override { return true; }
    void OnDrag(PointerEvent& event) override;

    // Written by files and copies only.
    float value = 0;

private:
    float Bounded(float v) const;
    void Follow(Vec2 pixel);
};
