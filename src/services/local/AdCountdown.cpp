/*
 * Advances a countdown on each frame, shows it as a ring and a number, and announces its end.
 */
#include "services/local/AdCountdown.h"

#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(AdCountdown)

void AdCountdown::OnFrame() {
    // The cap keeps the ring from passing full after a long frame.
    elapsed = std::min(seconds, elapsed + Clock::RealDelta());
    imageRing->fillAmount = elapsed / seconds;
    // Rounded up, so 4.2 seconds left reads 5.
    textSeconds->text = std::to_string(int(std::ceil(seconds - elapsed)));
    if (elapsed < seconds)
        return;
    // Switched off before the event, so the end isn't announced again on the next frame.
    enabled = false;
    textSeconds->text.clear();
    objectDone->SetActive(true);
    eventEnd();
}
