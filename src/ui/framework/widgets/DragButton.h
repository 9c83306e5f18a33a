#pragma once

#include "engine/math/Rect.h"
#include "engine/ui/Button.h"

// Held or pulled, the button lends a copy of a widget that follows the finger.
class DragButton : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerExitHandler {
    COMPONENT(DragButton, Component, targetCloneObject, pressTime, dragDistance)
    REQUIRED(targetCloneObject)

    Event<> eventStartDrag, eventMoveDrag, eventEndDrag;
    Ref<SceneObject> targetCloneObject;
    float pressTime = 1.5f;   // real seconds
    float dragDistance = 25;  // pixels, on a screen as high as the design
    Ref<SceneObject> clonedButton;
    Ref<SceneObject> clonedParent;
    Ref<Button> button;
    static inline Ref<DragButton> currentDragingButton;

    void EndDrag();

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override { EndDrag(); }
    void OnPointerExit(PointerEvent&) override {}  // the drag goes on
    void OnCreated() override;
    void OnFrame() override;

    // --- no caller in the game yet
    // A copy of the copy flies to a place and fades.
    void CloneButtonForMove(Vec3 targetPos, float dur);

private:
    bool isPointerDown = false, longPressTriggered = false;
    double timePressStarted = 0;
    Vec2 touchStartPosition;
    int pointerId = 0;
};

// On a crowded area, gives a press to the nearest of its drag buttons; each takes presses in
// one and a half times its visible size.
class DragGroup : public Component,
                  public PointerDownHandler,
                  public PointerUpHandler,
                  public PointerExitHandler {
    COMPONENT(DragGroup, Component, dragButtonsParent)

    std::vector<Ref<SceneObject>> dragButtonsParent;
    std::vector<Ref<DragButton>> dragButtons;
    std::vector<Rect> dragButtonModRects;
    Ref<DragButton> currentButton;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerExit(PointerEvent&) override {}
    void OnCreated() override;
};
