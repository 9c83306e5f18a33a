#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/PointerEvent.h"

// Whatever the player can press: it shows whether the mouse is on it, and whether it is pressed or
// out of use.
//
// The sprites of its states are found by name: "key_amber" has "key_amber_down" and
// "key_amber_pale", and "key_off" for all colours. What has none gets a little darker.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerExitHandler,
                   public SelectHandler {
    COMPONENT(Selectable, Component, interactable, quick, targetGraphic, pressDepth)

    static constexpr float secondsToGrey = .3f;

    bool interactable = true;
    bool quick = false;          // such as an arrow to the next page: see TakesQuickPresses
    Ref<Graphic> targetGraphic;  // none: the object's own
    float pressDepth = 4;        // how far what lies on it goes down with it
    bool pale = false;           // can be pressed, but its price can't be paid

    // Its own switch, and that of all groups around it.
    bool IsInteractable() const;
    bool IsPressed() const { return pressed; }
    // Out of use only just now, it keeps its looks: often a server's answer frees it at once.
    bool KeepsLooks() const;

    // Brings its looks up to date; once a frame, before the layout.
    virtual void Show();

    void OnPointerDown(PointerEvent& event) override;
    bool TakesQuickPresses() const override { return quick; }
    void OnPointerUp(PointerEvent& event) override { pressed = false; }
    void OnPointerExit(PointerEvent& event) override {}
    void OnSelect() override {}
    void OnDeselect() override {}
    void OnDisabled() override { pressed = false; }

protected:
    Graphic* Target() const;

private:
    void Sink(bool value);  // tells the labels on it that it is out of use

    bool sunk = false;
    bool pressed = false;
    float depth = 0;   // 1 pressed down
    float height = 0;  // 1 raised under the mouse
    int64_t shownFrame = -1;
    double lastInUse = -1;  // when it was last seen so
};
