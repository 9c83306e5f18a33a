/*
 * Passes a pointer click on to eventClick, unless it is secondary or the button not interactable.
 */
#include "engine/ui/Button.h"

#include "engine/scene/SceneEvent.h"

REGISTER_COMPONENT(Button)
CALLABLE(Button, Click)

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable() && !event.IsSecondary())
        Click();
}
