#pragma once

#include "engine/base/Event.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"

// Elastic lists give way at their ends and spring back, clamped ones stop there.
ENUM(MovementType, unrestricted, elastic, clamped)

// Moves its content behind a window by dragging, flicking and the wheel.
class ScrollRect : public Component, public DragHandler, public ScrollHandler {
    COMPONENT(ScrollRect, Component, content, viewport, horizontal, vertical, movementType,
              elasticity, inertia, decelerationRate, scrollSensitivity)

    Ref<RectTransform> content;
    Ref<RectTransform> viewport;  // none: its own rectangle
    bool horizontal = false, vertical = true;
    MovementType movementType = MovementType::elastic;
    float elasticity = .1f;  // seconds, roughly, to spring back
    bool inertia = true;
    float decelerationRate = .135f;  // what is left of the speed after a second
    float scrollSensitivity = 60;    // canvas units a notch of the wheel

    // 0 at the left and lower end of the content, 1 at the right and upper end.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    void SetVerticalNormalizedPosition(float position);
    void SetHorizontalNormalizedPosition(float position);

    Vec2 velocity;  // canvas units a second

    Event<Vec2> eventValueChanged;

    void OnPotentialDrag(PointerEvent& event) override { velocity = {}; }
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    RectTransform& View() const { return viewport ? *viewport : *object->rect; }
    Rect ContentInView() const;
    Vec2 Overshoot(Vec2 delta) const;
    void MoveContent(Vec2 position);

    bool dragging = false;
    int dragPointer = 0;  // a second finger doesn't pull as well
    Vec2 dragStart, contentStart, lastPosition, lastNormalized;
};
