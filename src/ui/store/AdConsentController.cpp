/*
 * Remembers the advertisement service's answer about the device's region and sets whether the
 * privacy button can be pressed.
 */
#include "ui/store/AdConsentController.h"

#include "core/present/VnWidgetExtension.h"
#include "engine/base/ProgramLoad.h"
#include "services/AdService.h"
#include "services/Platform.h"

REGISTER_COMPONENT(AdConsentController)

namespace {
// Empty means not asked yet, which differs from false: an answer of false is remembered too, and
// the service isn't asked again.
std::optional<bool> gdprApplies;
const AtProgramLoad reset(100, [] { gdprApplies.reset(); });
}  // namespace

bool AdConsentController::IsGdprApplicable() {
    if (!gdprApplies)
        gdprApplies = Platform::ads->IsRequestLocationInEeaOrUnknown();
    return *gdprApplies;
}

void AdConsentController::UpdatePrivacyButton() {
    if (privacyButton)
        VnWidgetExtension::SetInteractableExt(privacyButton,
                                              Platform::ads->IsPrivacyOptionsRequired());
}
