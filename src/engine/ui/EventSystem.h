#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/ui/PointerEvent.h"

// Takes what the player does with pointers and keys to the objects of the interface. It works
// without a component as well; one in the scene sets the drag threshold.
//
// Whoever reads the devices hands everything in as it comes; the interface hears of it after the
// frame hooks, in that order.
class EventSystem : public Component {
    COMPONENT(EventSystem, Component, dragThreshold)

    int dragThreshold = 10;  // pixels

    static void PointerDown(int pointerId, Vec2 position, int clickCount = 1);
    static void PointerMove(int pointerId, Vec2 position);
    static void PointerUp(int pointerId, Vec2 position);
    static void Scroll(Vec2 position, Vec2 delta);
    static void Key(KeyPress key);
    static void Text(std::string text);
    static void Composing(std::string text);

    static SceneObject* Selected();
    static void Select(SceneObject* object);
    static bool IsPointerOver(int pointerId = LeftMouse);  // any object of the interface
    static Vec2 PointerPosition(int pointerId = LeftMouse);

    // Off: all touches but the first are ignored.
    static bool multiTouch;

    // A text field wants the keyboard; its place on the screen, for the input method's window.
    struct TextInput {
        bool wanted = false;
        Rect place;
    };
    static TextInput textInput;

    // The system's clipboard; one of its own until somebody sets them.
    static std::function<std::string()> readClipboard;
    static std::function<void(const std::string&)> writeClipboard;

    // Runs what was handed in; part of each frame.
    static void Dispatch();

    void OnEnabled() override { current = this; }

    static Ref<EventSystem> current;
};
