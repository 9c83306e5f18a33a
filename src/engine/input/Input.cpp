/*
 * Queues what the player does and once a frame turns it into state that can be asked for. Feed
 * only appends; NextFrame clears the marks of the last frame, then plays the queue in order into
 * the keys, the pointers and the event list. The queries read that state, so their answers change
 * only with NextFrame or Reset.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <bitset>

namespace {
std::vector<InputEvent> fed, current;
std::bitset<Key::Count> held, pressed, released;
std::vector<Input::Pointer> pointers;
Vec2 mouse;

// Adds a pointer that isn't known yet. The reference holds only until the list grows or shrinks.
Input::Pointer& PointerOf(int id) {
    for (Input::Pointer& pointer : pointers)
        if (pointer.id == id)
            return pointer;
    pointers.push_back({id, {}});
    return pointers.back();
}
}  // namespace

bool Input::multiTouch = true;
bool Input::textActive = false;
bool Input::wordTaken = false;
Vec2 Input::textPosition;
float Input::textHeight = 0;

void Input::Feed(InputEvent event) { fed.push_back(std::move(event)); }

void Input::NextFrame() {
    current.clear();
    pressed.reset();
    released.reset();
    // A lifted finger stays for the frame that tells of its release and goes here. Mouse buttons
    // have negative ids and stay, so they keep their position.
    std::erase_if(pointers, [](const Pointer& p) { return p.released && p.id >= 0; });
    for (Pointer& pointer : pointers)
        pointer.pressed = pointer.released = false;

    // The queue is emptied before the loop, so anything fed from now on waits for the next frame.
    for (InputEvent& event : std::exchange(fed, {})) {
        using Kind = InputEvent::Kind;
        bool finger = event.pointer >= 0;
        // A second finger never gets a pointer here, which is why its later moves and its release
        // are dropped below as well.
        if (finger && !multiTouch && event.kind == Kind::pointerDown && TouchCount() > 0)
            continue;
        switch (event.kind) {
            case Kind::keyDown:
                if (event.key < 0 || event.key >= Key::Count)
                    continue;
                // A repeat keeps the key held but doesn't count as a new press.
                if (!event.repeated)
                    pressed[event.key] = true;
                held[event.key] = true;
                event.shift = held[Key::LeftShift] || held[Key::RightShift];
                // Control may already be set by whoever fed the event and is kept; shift is taken
                // from the held keys alone.
                event.control |= held[Key::LeftControl] || held[Key::RightControl];
                break;
            case Kind::keyUp:
                if (event.key < 0 || event.key >= Key::Count)
                    continue;
                held[event.key] = false;
                // The press mark stays, so a key tapped within one frame is both pressed and
                // released, though no longer held.
                released[event.key] = true;
                break;
            case Kind::pointerDown: {
                Pointer& pointer = PointerOf(event.pointer);
                pointer.position = event.position;
                pointer.down = pointer.pressed = true;
                break;
            }
            case Kind::pointerUp: {
                if (finger && !FindPointer(event.pointer))
                    continue;
                Pointer& pointer = PointerOf(event.pointer);
                pointer.position = event.position;
                pointer.down = false;
                pointer.released = true;
                break;
            }
            case Kind::pointerMove:
                if (finger) {
                    if (!FindPointer(event.pointer))
                        continue;
                    PointerOf(event.pointer).position = event.position;
                } else {
                    // One mouse moves all its buttons, whichever of them the event names.
                    for (Pointer& pointer : pointers)
                        if (pointer.id < 0)
                            pointer.position = event.position;
                }
                break;
            default:
                break;
        }
        // Relies on pointerDown, pointerMove and pointerUp standing side by side in the enum.
        if (!finger && event.kind >= Kind::pointerDown && event.kind <= Kind::pointerUp)
            mouse = event.position;
        current.push_back(std::move(event));
    }
}

const std::vector<InputEvent>& Input::Events() { return current; }
bool Input::KeyHeld(int key) { return key >= 0 && key < Key::Count && held[key]; }
bool Input::KeyPressed(int key) { return key >= 0 && key < Key::Count && pressed[key]; }
bool Input::KeyReleased(int key) { return key >= 0 && key < Key::Count && released[key]; }
const std::vector<Input::Pointer>& Input::Pointers() { return pointers; }
// The answer points into the list, so it mustn't be kept beyond the next NextFrame or Reset.
const Input::Pointer* Input::FindPointer(int id) {
    for (const Pointer& pointer : pointers)
        if (pointer.id == id)
            return &pointer;
    return nullptr;
}
Vec2 Input::MousePosition() { return mouse; }
int Input::TouchCount() {
    return int(std::count_if(pointers.begin(), pointers.end(),
                             [](const Pointer& p) { return p.id >= 0 && p.down; }));
}
// Fingers stand in the order in which they came down, so this is the earliest one still listed,
// perhaps just lifted.
const Input::Pointer* Input::Primary() {
    for (const Pointer& pointer : pointers)
        if (pointer.id >= 0)
            return &pointer;
    return FindPointer(-1);
}

void Input::StartText(Vec2 position, float height) {
    textActive = true;
    textPosition = position;
    textHeight = height;
}
void Input::StopText() { textActive = false; }

void Input::Reset() {
    fed.clear();
    current.clear();
    held.reset();
    pressed.reset();
    released.reset();
    pointers.clear();
    textActive = wordTaken = false;
    multiTouch = true;
}

void AppEvents::AskToQuit() {
    bool agreed = true;
    // The question comes before the && so that everybody is asked, even after one has refused.
    for (const auto& ask : wantsToQuit)
        agreed = ask() && agreed;
    if (agreed)
        Quit();
}
