#include "ui/framework/TakesTyping.h"

#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "ui/framework/BackButtonManager.h"

REGISTER_COMPONENT(TakesTyping)

void TakesTyping::OnFrame() {
    auto* field = GetComponent<InputField>();
    if (!Input::textActive && field->IsInteractable() && BackButtonManager::IsInFront(*object))
        field->Activate();
}
