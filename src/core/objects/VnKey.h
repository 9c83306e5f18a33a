#pragma once

#include <array>
#include <vector>

#include "core/objects/Singletons.h"
#include "engine/input/Input.h"

enum class KeyEventType { KEY_DOWN, KEY_UP };
struct KeyEventData {
    KeyEventType EventType;
    int KeyCode;
    float Time;  // game time
};

// Watches keys and pointers: who presses what, for how long, and what was pressed before. Exists
// from the program's start. Shift and Escape together end the game.
class VnKey : public BehaviourSingleton<VnKey> {
    COMPONENT(VnKey, BehaviourSingleton<VnKey>)

    static constexpr int DEFAULT_KEY_SEQ_LENGTH = 100;
    static constexpr float DEFAULT_KEY_MOMENT_TIME = 0.5f;

    Event<const InputEvent&> OnMouse, OnMouseDown, OnMouseUp, OnKeyDown, OnKeyUp;

    bool RepeatMode = false;  // whether a held key that types on counts again
    InputEvent CurrentEvent{};

    int KeyCode() const { return _multiKeyCount > 0 ? _keyCombo.back() : 0; }
    bool IsKeyPressed(int keyCode) const { return _keyArray.at(size_t(keyCode)) > 0; }
    bool IsKeyDownJust(int keyCode) const { return _keyArray.at(size_t(keyCode)) == 2; }
    int KeyDownTicks(int keyCode) const { return _keyArray.at(size_t(keyCode)); }
    bool AnyKeyPressed() const { return _multiKeyCount > 0; }
    int KeyPressedCount() const { return _multiKeyCount; }
    char16_t KeyCharCode() const { return _multiKeyCount > 0 ? char16_t(_keyCharCode) : 0; }
    std::string KeyCharStr() const;

    const std::vector<int>& KeyCombo() const { return _keyCombo; }  // held keys, in press order
    // Pressed keys that settle into the result half a second after they are let go.
    const std::vector<int>& KeyMomentSeq() const { return _keyMomentSeq; }
    const std::vector<int>& KeyMomentSeqResult() const { return _keyMomentSeqResult; }
    const std::vector<int>& KeySeq() const { return _keySeq; }
    const std::vector<KeyEventData>& KeyEventSeq() const { return _keyEventSeq; }
    float KeyMomentTime = DEFAULT_KEY_MOMENT_TIME;

    // Raise the events only; nothing counts as held.
    void KeyVirtualDown(int kc);
    void KeyVirtualUp(int kc);
    void KeyVirtualDownUp(int kc, float delay = 0);
    static InputEvent CreateFakeKeyDownEvent(int keyCode);
    static InputEvent CreateFakeKeyUpEvent(int keyCode);
    static InputEvent CreateFakeMouseDownEvent(Vec2 pos);
    static InputEvent CreateFakeMouseUpEvent(Vec2 pos);

    void Init();               // forgets all keys, held and past
    void RemoveAllListener();  // those of OnMouseDown and OnMouseUp stay
    void Handle(const InputEvent& event);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void HandleKeyDown(const InputEvent& event);
    void HandleKeyUp(const InputEvent& event);
    void Settle(int key);

    std::array<int, Key::Count> _keyArray{};  // frames each key is held, from 1
    int _PrevKeyDownCode = 0, _keyCharCode = 0, _multiKeyCount = 0;
    std::vector<int> _keyCombo, _keyMomentSeq, _keyMomentSeqResult, _keySeq;
    std::vector<KeyEventData> _keyEventSeq;
};
