#pragma once

#include <functional>
#include <string>

#include "engine/ui/PointerEvent.h"

// Takes what the player does with pointers and keys to the objects of the interface, after the
// frame hooks and in the order in which it was done. It works without a component as well; one in
// the scene sets the drag threshold.
class EventSystem : public Component {
    COMPONENT(EventSystem, Component, dragThreshold)

    int dragThreshold = 10;  // pixels

    static SceneObject* Selected();
    static void Select(SceneObject* object);
    // Something lies over the text that is being written: Return, Escape and clicks are for that.
    // Letters still arrive, since who writes looks up late, and goes on when it has gone.
    static bool isTextCovered;
    // What a press of the mouse would go to now; nothing for fingers, which hover nowhere.
    static SceneObject* UnderMouse();
    static bool IsPointerOver(int pointerId = LeftMouse);  // any object of the interface
    static Vec2 PointerPosition(int pointerId = LeftMouse);

    // The system's clipboard; one of its own until somebody sets them.
    static std::function<std::string()> readClipboard;
    static std::function<void(const std::string&)> writeClipboard;

    // What the click that is told just now asks of a server changes the screen only when the answer
    // comes. To be called then: a second press right after that is still one of the same click.
    static std::function<void()> AwaitAnswer();
    // Something that takes clicks, Return and Escape goes by itself. Those that come too late for
    // it are not meant for what lies beneath.
    static void DropPressesOnTheirWay();
    static bool IsTooLate();  // for who reads the keys himself

    static void Dispatch();  // part of each frame

    void OnEnabled() override { current = this; }

    static Ref<EventSystem> current;
};
