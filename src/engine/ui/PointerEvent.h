#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// Fingers have numbers from 0; the mouse is three pointers, one for each button.
enum MousePointer { LeftMouse = -1, RightMouse = -2, MiddleMouse = -3 };

// What a pointer does. Code may build an empty one to act as a pointer itself.
struct PointerEvent {
    int pointerId = LeftMouse;
    Vec2 position, pressPosition, delta;  // screen pixels
    Vec2 scrollDelta;                     // of the wheel, in notches
    int clickCount = 1;
    bool dragging = false;
    bool eligibleForClick = false;  // nothing has taken the press over yet
    double pressTime = -1;          // on the real clock
    int64_t pressFrame = -2;

    Ref<SceneObject> hit;      // under the pointer now
    Ref<SceneObject> pressed;  // what the last press found
    Ref<SceneObject> press;    // took the press; its release goes there wherever it happens
    Ref<SceneObject> click;    // would be clicked
    Ref<SceneObject> drag;     // takes drags
    std::vector<Ref<SceneObject>> hovered;

    bool IsSecondary() const { return pointerId == RightMouse; }
};

// What a component implements to hear of pointers. An event goes to the nearest object from the
// touched one upwards that has a component for it; entering and leaving are told to all of them.
struct PointerDownHandler {
    virtual void OnPointerDown(PointerEvent& event) = 0;
    // Each of several quick presses is meant. Otherwise the second click of a double click, which
    // many hands do everywhere, is nothing: it would undo the first, or answer what nobody has
    // read.
    virtual bool TakesQuickPresses() const { return false; }
};
struct PointerUpHandler {
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
// The release came first, and over the same object.
struct PointerClickHandler {
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct PointerEnterHandler {
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct PointerExitHandler {
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct DragHandler {
    virtual void OnPotentialDrag(PointerEvent& event) {}  // pressed, not moved yet
    virtual void OnBeginDrag(PointerEvent& event) {}
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) {}
};
struct ScrollHandler {
    virtual void OnScroll(PointerEvent& event) = 0;
};

struct KeyPress {
    int key = 0;  // see Key
    bool shift = false, control = false;
    bool repeated = false;
};

// What the selected object hears.
struct SelectHandler {
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};
struct KeyHandler {
    virtual void OnKey(const KeyPress& key) = 0;
    virtual void OnText(std::string_view text) = 0;
    // What an input method shows before the text is settled; empty when it ends.
    virtual void OnComposing(std::string_view text) = 0;
};
