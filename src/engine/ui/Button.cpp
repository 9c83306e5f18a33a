#include "engine/ui/Button.h"

REGISTER_COMPONENT(Button)

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable() && !event.IsSecondary())
        Click();
}
