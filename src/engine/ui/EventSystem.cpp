/*
 * Turns the input events of a frame into calls on the components they concern. Dispatch, hooked
 * into the loop's events phase, sends pointer events to Down, Move, Up and Scroll, and keys and
 * text to the selected object. Down asks Canvas::Hit what was touched and records in the pointer's
 * entry who is pressed, clicked and dragged; Move and Up work from that record. Handlers are found
 * by climbing from the hit object and called through Tell. The state is shared by all instances
 * and cleared at program load.
 */
#include "engine/ui/EventSystem.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"

REGISTER_COMPONENT(EventSystem)

namespace {
// An entry outlives its press, since the next Down compares with it. References into a map stay
// valid when other entries are added.
std::map<int, PointerEvent> pointers;
Ref<SceneObject> selected, underMouse;
std::string clipboard;
PointerEvent* told = nullptr;  // whose click the handlers hear of
double lateUntil = -1;         // on the real clock; see DropPressesOnTheirWay

// Calls every component of the object that handles the event; an error ends only its own.
template <class Handler, class Call>
bool Tell(SceneObject* object, Call call) {
    if (!object || !object->ActiveInHierarchy())
        return false;
    // A copy, because a handler may add or remove components while the loop runs.
    std::vector<Ref<Component>> components(object->Components().begin(),
                                           object->Components().end());
    bool told = false;
    for (const Ref<Component>& component : components) {
        auto* handler = dynamic_cast<Handler*>(component.Get());
        if (!handler || !component->enabled)
            continue;
        told = true;
        try {
            call(*handler);
        } catch (const std::exception& error) {
            Log::Write(LogLevel::exception, object->Path() + ": " + error.what());
        }
    }
    return told;
}

template <class Handler>
SceneObject* FindHandler(SceneObject* from) {
    // The nearest enabled handler wins, so a press on a label that has none goes to the button
    // around it.
    for (SceneObject* object = from; object; object = object->Parent())
        for (Component* component : object->Components())
            if (component->enabled && dynamic_cast<Handler*>(component))
                return object;
    return nullptr;
}

// Tells the objects that the pointer has left or entered, from the touched one upwards.
void Hover(PointerEvent& event, SceneObject* hit) {
    event.hit = hit;
    // Negative ids belong to the mouse; a finger leaves nothing under it.
    underMouse = event.pointerId < 0 ? FindHandler<PointerDownHandler>(hit) : nullptr;
    // What lies on a button to notice long presses leaves the looks to it.
    if (SceneObject* around = underMouse ? underMouse->Parent() : nullptr;
        around && !underMouse->GetComponent<Selectable>() && around->GetComponent<Selectable>())
        underMouse = around;
    std::vector<Ref<SceneObject>> now;
    for (SceneObject* object = hit; object; object = object->Parent())
        now.push_back(object);
    // The new list is in place before anyone is told. Objects in both lists hear nothing: going
    // from a button's icon to the button itself only leaves the icon.
    auto before = std::exchange(event.hovered, now);
    auto has = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& object) {
        return std::any_of(list.begin(), list.end(),
                           [&](const auto& other) { return other.Get() == object.Get(); });
    };
    for (const Ref<SceneObject>& object : before)
        if (!has(now, object))
            Tell<PointerExitHandler>(object, [&](auto& h) { h.OnPointerExit(event); });
    for (const Ref<SceneObject>& object : now)
        if (!has(before, object))
            Tell<PointerEnterHandler>(object, [&](auto& h) { h.OnPointerEnter(event); });
}

bool TakesQuickPresses(const SceneObject* object) {
    return object && std::ranges::any_of(object->Components(), [](Component* component) {
               auto* handler = dynamic_cast<PointerDownHandler*>(component);
               return handler && component->enabled && handler->TakesQuickPresses();
           });
}

void ReleasePress(PointerEvent& event) {
    // Clearing `press` afterwards makes a second call do nothing, as when Up follows a drag that
    // already took the press.
    Tell<PointerUpHandler>(event.press, [&](auto& h) { h.OnPointerUp(event); });
    event.press = nullptr;
}

void Scroll(Vec2 position, Vec2 delta) {
    PointerEvent event;
    event.position = position;
    event.scrollDelta = delta;
    event.hit = Canvas::Hit(position);
    SceneObject* target = FindHandler<ScrollHandler>(event.hit);
    Tell<ScrollHandler>(target, [&](auto& h) { h.OnScroll(event); });
}

// A press counts as `again` within .3 seconds or one frame of the recorded one, if it is less than
// 20 pixels from the last position. It then goes through only if it finds the same object and that
// one takes quick presses; otherwise nothing but a drag is prepared.
void Down(int id, Vec2 position) {
    PointerEvent& event = pointers[id];
    event.pointerId = id;
    event.position = position;
    event.delta = {};
    // A second press soon after the first, at the same place. Frames may be slower than fingers.
    bool again =
        (Clock::RealTime() - event.pressTime < .3 || Clock::Frame() <= event.pressFrame + 1) &&
        Distance(position, event.pressPosition) < 20;
    event.dragging = false;
    SceneObject* hit = Canvas::Hit(position);
    Hover(event, hit);
    SceneObject* pressed = FindHandler<PointerDownHandler>(hit);
    event.drag = FindHandler<DragHandler>(hit);
    event.pressPosition = position;
    if (EventSystem::IsTooLate() && FindHandler<PointerClickHandler>(hit)) {
        // The second click of a double click follows it, and is dropped as well.
        again = true;
        event.pressed = nullptr;
        // These times make the next press count as `again`, and with `pressed` empty that one
        // can't pass the test below.
        event.pressTime = Clock::RealTime();
        event.pressFrame = Clock::Frame();
    }
    // It is meant for what the first one found, not for what has opened or closed since, and seldom
    // for that a second time. What lies there now may still be dragged.
    if (again && (event.pressed.Get() != pressed || !TakesQuickPresses(pressed))) {
        // Unless the press came too late, pressTime stays that of the accepted one: of taps at 0,
        // .2 and .4 seconds the second is dropped and the third counts as new.
        Tell<DragHandler>(event.drag, [&](auto& h) { h.OnPotentialDrag(event); });
        return;
    }
    event.pressed = pressed;
    event.clickCount = again ? event.clickCount + 1 : 1;
    event.eligibleForClick = true;
    event.pressTime = Clock::RealTime();
    event.pressFrame = Clock::Frame();
    // While text is covered, the selection changes only for a hit that handles keys. Otherwise a
    // press on nothing selectable clears it.
    if (!EventSystem::isTextCovered || FindHandler<KeyHandler>(hit))
        EventSystem::Select(FindHandler<SelectHandler>(hit));
    event.click = FindHandler<PointerClickHandler>(hit);
    // The click handler stands in when nobody takes the press, so that a drag by another object
    // can still call off the click in Move.
    event.press = pressed;
    if (!event.press)
        event.press = event.click;
    Tell<PointerDownHandler>(event.press, [&](auto& h) { h.OnPointerDown(event); });
    Tell<DragHandler>(event.drag, [&](auto& h) { h.OnPotentialDrag(event); });
}

void Move(int id, Vec2 position) {
    PointerEvent& event = pointers[id];
    event.pointerId = id;
    event.delta = position - event.position;
    event.position = position;
    Hover(event, Canvas::Hit(position));
    if (!event.drag || event.delta == Vec2())
        return;
    int threshold = EventSystem::current ? EventSystem::current->dragThreshold : 10;
    if (!event.dragging && Distance(position, event.pressPosition) >= float(threshold)) {
        event.dragging = true;
        event.pressTime = event.pressFrame = -2;  // the next press is no second click
        Tell<DragHandler>(event.drag, [&](auto& h) { h.OnBeginDrag(event); });
    }
    if (!event.dragging)
        return;
    // Whoever drags takes the press away from whoever was pressed.
    if (event.press && event.press.Get() != event.drag.Get()) {
        ReleasePress(event);
        event.eligibleForClick = false;
    }
    Tell<DragHandler>(event.drag, [&](auto& h) { h.OnDrag(event); });
}

// Handlers hear of the release first, then of the click, then of the end of the drag. A click
// counts only if the release finds the same click handler as the press did.
void Up(int id, Vec2 position) {
    PointerEvent& event = pointers[id];
    event.delta = position - event.position;
    event.position = position;
    SceneObject* hit = Canvas::Hit(position);
    event.hit = hit;
    ReleasePress(event);
    SceneObject* click = event.click;
    event.click = nullptr;
    if (click && event.eligibleForClick && click == FindHandler<PointerClickHandler>(hit)) {
        // Set only while click handlers run; AwaitAnswer reads it to learn which press it belongs
        // to.
        told = &event;
        Tell<PointerClickHandler>(click, [&](auto& h) { h.OnPointerClick(event); });
        told = nullptr;
    }
    event.eligibleForClick = false;
    if (event.dragging)
        Tell<DragHandler>(event.drag, [&](auto& h) { h.OnEndDrag(event); });
    event.dragging = false;
    event.drag = nullptr;
    Hover(event, id >= 0 ? nullptr : hit);  // a finger that is lifted is nowhere
}

const AtProgramLoad reset(0, [] {
    pointers.clear();
    selected = underMouse = nullptr;
    lateUntil = -1;
    EventSystem::isTextCovered = false;
});

const bool inTheLoop = [] {
    Loop::Add(Loop::Phase::events, EventSystem::Dispatch);
    Loop::Add(Loop::Phase::layout, Layout::RebuildAll);
    return true;
}();
}  // namespace

Ref<EventSystem> EventSystem::current;
bool EventSystem::isTextCovered = false;
std::function<std::string()> EventSystem::readClipboard = [] { return clipboard; };
std::function<void(const std::string&)> EventSystem::writeClipboard = [](const std::string& text) {
    clipboard = text;
};

SceneObject* EventSystem::Selected() { return selected; }

void EventSystem::Select(SceneObject* object) {
    if (selected.Get() == object)
        return;
    // Swapped before anyone is told. OnDeselect may select something else, so OnSelect is called
    // only if `object` is still the selection.
    Ref<SceneObject> before = std::exchange(selected, object);
    Tell<SelectHandler>(before, [](auto& h) { h.OnDeselect(); });
    if (selected.Get() == object)
        Tell<SelectHandler>(object, [](auto& h) { h.OnSelect(); });
}

SceneObject* EventSystem::UnderMouse() { return underMouse; }

bool EventSystem::IsPointerOver(int pointerId) {
    auto found = pointers.find(pointerId);
    // Up leaves a finger without a hit, so a lifted one counts as over nothing.
    return found != pointers.end() && found->second.hit;
}

Vec2 EventSystem::PointerPosition(int pointerId) {
    auto found = pointers.find(pointerId);
    return found != pointers.end() ? found->second.position : Vec2();
}

// For a click whose result takes a while: calling the returned function moves the press time to
// that moment, so that a press at the same place in the next .3 seconds still counts as a repeat.
// It changes nothing if the pointer's pressFrame is another by then, and outside a click handler
// it is empty.
std::function<void()> EventSystem::AwaitAnswer() {
    if (!told)
        return [] {};
    return [id = told->pointerId, press = told->pressFrame] {
        if (PointerEvent& event = pointers[id]; event.pressFrame == press)
            event.pressTime = Clock::RealTime();
    };
}

void EventSystem::DropPressesOnTheirWay() {
    constexpr double timeToHoldBack = .4;
    // Until then Down drops presses on click handlers, and Dispatch drops Return and Escape.
    lateUntil = Clock::RealTime() + timeToHoldBack;
}

bool EventSystem::IsTooLate() { return Clock::RealTime() < lateUntil; }

void EventSystem::Dispatch() {
    using Kind = InputEvent::Kind;
    // A handler may feed more; that is for the next frame.
    for (const InputEvent& event : std::vector(Input::Events())) {
        switch (event.kind) {
            case Kind::pointerDown:
                Down(event.pointer, event.position);
                break;
            case Kind::pointerMove:
                Move(event.pointer, event.position);
                // One mouse moves all its buttons.
                for (auto& [id, other] : pointers)
                    if (event.pointer < 0 && id < 0 && id != event.pointer && other.drag)
                        Move(id, event.position);
                break;
            case Kind::pointerUp:
                Up(event.pointer, event.position);
                break;
            case Kind::wheel:
                Scroll(event.position, event.wheel);
                break;
            case Kind::keyDown: {
                // Other keys still reach the selected object.
                if ((isTextCovered || IsTooLate()) &&
                    (event.key == Key::Return || event.key == Key::Escape))
                    break;
                KeyPress press{event.key, event.shift, event.control, event.repeated};
                Tell<KeyHandler>(selected, [&](auto& h) { h.OnKey(press); });
                break;
            }
            case Kind::text:
                // With nothing selected, Tell returns at once and the text goes nowhere.
                Tell<KeyHandler>(selected, [&](auto& h) { h.OnText(event.text); });
                break;
            case Kind::composition:
                Tell<KeyHandler>(selected, [&](auto& h) { h.OnComposing(event.text); });
                break;
            default:
                break;
        }
    }
}
