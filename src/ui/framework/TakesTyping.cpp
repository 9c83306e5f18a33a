#include "ui/framework/TakesTyping.h"

#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "ui/framework/BackButtonManager.h"

REGISTER_COMPONENT(TakesTyping)

void TakesTyping::OnFrame() {
    auto* field = GetComponent<InputField>();
    // The key that has just closed a window over the field doesn't confirm its text as well.
    if (!Input::textActive && !Input::KeyPressed(Key::Return) && field->IsInteractable() &&
        BackButtonManager::IsInFront(*object))
        field->Activate();
}
