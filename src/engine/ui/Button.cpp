#include "engine/ui/Button.h"

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable() && !event.IsSecondary())
        Click();
}
