#pragma once

#include "engine/ui/Button.h"

// Tells when its button has been held for a while.
class LongPress : public Component,
                  public PointerDownHandler,
                  public PointerUpHandler,
                  public PointerExitHandler {
    COMPONENT(LongPress, Component, pressTime)

    float pressTime = .5f;  // real seconds
    Event<> eventStartLongPress, eventEndLongPress;
    Ref<Button> button;

    void OnCreated() override { button = GetComponent<Button>(); }
    void OnFrame() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override { EndPress(); }
    void OnPointerExit(PointerEvent&) override { EndPress(); }

    // Frames may be slower than clicks: the release that this frame brings has yet to be told, but
    // the time that it took is no hold.
    static bool IsLetGo(int pointerId);

protected:
    virtual void OnLongPress() {}
    virtual void WhileLongPressed() {}
    void EndPress();
    // The place where the pointer is counts as touched.
    void Touch() const;

private:
    bool isPointerDown = false, longPressTriggered = false;
    float remainPressCheckTime = 0;
    int pointerId = 0;
};

// Held, it clicks on and on.
class LongPressButton : public LongPress {
    COMPONENT(LongPressButton, LongPress, funcTick)

    float funcTick = .05f;

    bool TakesQuickPresses() const override { return true; }
    void OnDisabled() override { EndPress(); }

protected:
    void OnLongPress() override;
    void WhileLongPressed() override;

private:
    float remainPressTick = 0;
};

// Reports a long press once, and never clicks the button.
class LongPressInvoke : public LongPress {
    COMPONENT(LongPressInvoke, LongPress)

protected:
    void OnLongPress() override { Touch(); }
};

enum class DraggedDirection { Up, Down, Right, Left };

// Tells which way a drag went.
class SwipeDetector : public Component, public DragHandler {
    COMPONENT(SwipeDetector, Component)

    Event<DraggedDirection> OnSwipe;

    static DraggedDirection GetDragDirection(Vec2 direction);

    void OnDrag(PointerEvent& event) override { way = event.position - event.pressPosition; }
    void OnEndDrag(PointerEvent&) override;

private:
    Vec2 way;
};
