/*
 * Switches listed objects on and off again, on creation or on the first run depending on type.
 */
#include "ui/framework/widgets/TurnOffComponent.h"

#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(TurnOffComponent)

void TurnOffComponent::OnCreated() {
    if (type == Type::AtWake)
        WakeAll();
}

void TurnOffComponent::OnFirstRun() {
    if (type == Type::AtStart)
        WakeAll();
}

void TurnOffComponent::WakeAll() {
    // Keeps the sound of waking objects silent, then restores the earlier setting.
    bool muted = std::exchange(UiSound::muted, true);
    for (const Ref<SceneObject>& hidden : objectsForInit)
        if (hidden) {
            hidden->SetActive(true);
            hidden->SetActive(false);
        }
    UiSound::muted = muted;
}
