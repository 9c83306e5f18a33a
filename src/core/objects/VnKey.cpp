/*
 * Turns the loop's input events into key state, press histories and events for subscribers. One
 * callback in the loop's events phase passes input to the live VnKeys, whose Handle updates the
 * key lists and counts before it raises the matching event, so subscribers see the new state.
 * Between events OnFrame ages the held keys, and a delayed Settle moves released keys into the
 * result list.
 */
#include "core/objects/VnKey.h"

#include <algorithm>

#include "core/async/VnBehaviourExtension.h"
#include "engine/loop/Loop.h"
#include "engine/text/Utf.h"

REGISTER_COMPONENT(VnKey)

static const AtProgramLoad start(901, [] { VnKey::Instance(); });

template <class T>
static void Append(std::vector<T>& history, T entry) {
    // Adding the 101st entry drops the oldest, so a history holds the last 100.
    history.push_back(entry);
    if (history.size() > VnKey::DEFAULT_KEY_SEQ_LENGTH)
        history.erase(history.begin());
}

static void RemoveFirst(std::vector<int>& keys, int key) {
    auto found = std::find(keys.begin(), keys.end(), key);
    if (found != keys.end())
        keys.erase(found);
}

static std::vector<Ref<VnKey>> listeners;

void VnKey::OnCreated() {
    static bool listening = false;
    std::erase_if(listeners, [](const Ref<VnKey>& key) { return !key; });
    listeners.push_back(this);
    if (std::exchange(listening, true))
        return;
    // Added once for the whole program, so the callback captures no VnKey and goes through the
    // list. It walks a copy because a subscriber may create another VnKey, which changes the list.
    Loop::Add(Loop::Phase::events, [] {
        for (const InputEvent& event : Input::Events())
            for (const Ref<VnKey>& key : std::vector(listeners))
                if (key)
                    key->Handle(event);
    });
}

void VnKey::Handle(const InputEvent& event) {
    CurrentEvent = event;
    switch (event.kind) {
        case InputEvent::Kind::keyDown:
            // With A and B held, a repeat of A gets past this test, since B was the last key;
            // HandleKeyDown then stops it by A's nonzero count.
            if (event.key == 0 || (!RepeatMode && event.key == _PrevKeyDownCode))
                return;
            HandleKeyDown(event);
            _PrevKeyDownCode = event.key;
            return;
        case InputEvent::Kind::keyUp:
            if (event.key == 0)
                return;
            HandleKeyUp(event);
            // The newest key still held, or 0. Without this, pressing the released key again would
            // pass for a repeat and be ignored.
            _PrevKeyDownCode = KeyCode();
            return;
        case InputEvent::Kind::pointerDown:
            OnMouse(event);
            OnMouseDown(event);
            return;
        case InputEvent::Kind::pointerUp:
            OnMouse(event);
            OnMouseUp(event);
            return;
        case InputEvent::Kind::pointerMove:
        case InputEvent::Kind::wheel:
            OnMouse(event);
            return;
        default:
            return;
    }
}

void VnKey::HandleKeyDown(const InputEvent& event) {
    int& held = _keyArray.at(size_t(event.key));
    if (!RepeatMode && held != 0)
        return;
    held = 1;
    _multiKeyCount++;
    _keyCombo.push_back(event.key);
    _keyCharCode = event.key;
    _keyMomentSeq.push_back(event.key);
    Append(_keySeq, event.key);
    Append(_keyEventSeq, {KeyEventType::KEY_DOWN, event.key, float(Clock::GameTime())});
    OnKeyDown(event);
}

void VnKey::HandleKeyUp(const InputEvent& event) {
    _keyArray.at(size_t(event.key)) = 0;
    if (event.key == Key::Escape &&
        (Input::KeyHeld(Key::LeftShift) || Input::KeyHeld(Key::RightShift)))
        AppEvents::Quit();
    // A release whose press was never counted, such as one after Init, must not take the count
    // below 0.
    _multiKeyCount = std::max(0, _multiKeyCount - 1);
    RemoveFirst(_keyCombo, event.key);
    DelayCall(this, KeyMomentTime, [this, key = event.key] { Settle(key); });
    Append(_keyEventSeq, {KeyEventType::KEY_UP, event.key, float(Clock::GameTime())});
    OnKeyUp(event);
}

void VnKey::Settle(int key) {
    Append(_keyMomentSeqResult, key);
    RemoveFirst(_keyMomentSeq, key);
}

// A press sets 1 and the next OnFrame makes it 2, the value IsKeyDownJust looks for; it counts on
// until the release sets 0.
void VnKey::OnFrame() {
    for (int key : _keyCombo)
        if (int& held = _keyArray[size_t(key)]; held > 0)
            held++;
}

std::string VnKey::KeyCharStr() const {
    std::string text;
    if (KeyCharCode())
        AppendUtf8(text, KeyCharCode());
    return text;
}

static InputEvent MakeEvent(InputEvent::Kind kind, int key, Vec2 position = {}) {
    InputEvent event{};
    event.kind = kind;
    event.key = key;
    event.position = position;
    return event;
}

InputEvent VnKey::CreateFakeKeyDownEvent(int keyCode) {
    return MakeEvent(InputEvent::Kind::keyDown, keyCode);
}
InputEvent VnKey::CreateFakeKeyUpEvent(int keyCode) {
    return MakeEvent(InputEvent::Kind::keyUp, keyCode);
}
InputEvent VnKey::CreateFakeMouseDownEvent(Vec2 pos) {
    return MakeEvent(InputEvent::Kind::pointerDown, 0, pos);
}
InputEvent VnKey::CreateFakeMouseUpEvent(Vec2 pos) {
    return MakeEvent(InputEvent::Kind::pointerUp, 0, pos);
}

void VnKey::KeyVirtualDown(int kc) { OnKeyDown(CreateFakeKeyDownEvent(kc)); }
void VnKey::KeyVirtualUp(int kc) { OnKeyUp(CreateFakeKeyUpEvent(kc)); }
void VnKey::KeyVirtualDownUp(int kc, float delay) {
    KeyVirtualDown(kc);
    // A zero delay raises both events within this call. The delayed release holds a Ref, as this
    // object may be gone by then.
    if (delay == 0)
        KeyVirtualUp(kc);
    else
        vn::delayCallIgnoreTimeScale(delay, [key = Ref(this), kc] {
            if (key)
                key->KeyVirtualUp(kc);
        });
}

void VnKey::RemoveAllListener() {
    OnKeyDown.Clear();
    OnKeyUp.Clear();
    OnMouse.Clear();
}

void VnKey::Init() {
    _keyArray.fill(0);
    for (std::vector<int>* keys : {&_keyCombo, &_keyMomentSeq, &_keyMomentSeqResult, &_keySeq})
        keys->clear();
    _keyEventSeq.clear();
    _multiKeyCount = _PrevKeyDownCode = 0;
    KeyMomentTime = DEFAULT_KEY_MOMENT_TIME;
}

void VnKey::OnDestroyed() {
    Init();
    RemoveAllListener();
    OnMouseDown.Clear();
    OnMouseUp.Clear();
    BehaviourSingleton::OnDestroyed();
}
