#pragma once

#include "engine/ui/Button.h"

// The player's say in advertisements, and the button that leads to it.
class AdConsentController : public Component {
    COMPONENT(AdConsentController, Component)

    Ref<Button> privacyButton;

    // Whether the European rules on personal data hold for this device; asked once a run.
    static bool IsGdprApplicable();
    // It can be pressed only where there are such rules.
    void UpdatePrivacyButton();
};
