#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Selectable.h"

// Does something when it is clicked.
class Button : public Selectable, public PointerClickHandler {
    COMPONENT(Button, Selectable)

    Event<> eventClick;

    // As if clicked, whatever the pointer, `interactable` and `enabled` say.
    void Click() { eventClick(); }

    void OnPointerClick(PointerEvent& event) override;
};
