#include "ui/framework/TakesTyping.h"

#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "presentation/ViewSettings.h"
#include "ui/framework/BackButtonManager.h"

REGISTER_COMPONENT(TakesTyping)

void TakesTyping::OnFrame() {
    auto* field = GetComponent<InputField>();
    if ((Input::textActive && !EventSystem::isTextCovered) || ViewSettings::IsPowerSaving())
        return;
    // The key that has just closed a window over the field doesn't confirm its text as well.
    if (!Input::KeyPressed(Key::Return) && field->IsInteractable() &&
        BackButtonManager::IsInFront(*object))
        field->Activate();
}
