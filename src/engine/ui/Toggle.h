#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Selectable.h"

// On or off: a check box, a switch. Its sprite's name without "_off" and with "_on" shows the other
// state where the library has it.
class Toggle : public Selectable, public PointerClickHandler {
    COMPONENT(Toggle, Selectable, isOn, graphic, knob)

    bool IsOn() const { return isOn; }
    void Set(bool on);  // raises the event when it differs
    void SetSilently(bool on) { isOn = on; }

    Event<bool> eventValueChanged;

    Ref<Graphic> graphic;     // shows while it is on
    Ref<RectTransform> knob;  // slides to the right while it is on

    void Show() override;
    void OnPointerClick(PointerEvent& event) override {
        if (IsInteractable() && !event.IsSecondary())
            Set(!isOn);
    }

    // Written by files and copies only.
    bool isOn = false;

private:
    float slid = -1;
    const Sprite* offSprite = nullptr;
    const Sprite* onSprite = nullptr;
};
