/*
 * Plays the animations of a hint and hides its object once the "Off" clip has ended.
 */
#include "ui/framework/widgets/OffComponent.h"

REGISTER_COMPONENT(OffComponent)

void OffComponent::OnCreated() {
    guideText = object->GetComponentInChildren<Label>();
    animator->eventClipEnd.Add(this, [this](Animator&, const std::string& state) {
        if (state == "Off")
            SetOff();
    });
}

void OffComponent::SetGuideText(const std::string& str) {
    // The first words appear at once; only a change of words is animated.
    if (guideText->text.empty()) {
        guideText->text = str;
        return;
    }
    animator->SetTrigger("ChangeText");
    StartRoutine(ChangeText(str));
}

Routine OffComponent::ChangeText(std::string str) {
    // The old words stay for a quarter of a real second while the animation plays.
    co_await Seconds(.25, ClockKind::real);
    guideText->text = str;
}

void OffComponent::OnLateFrame() {
    if (std::exchange(reserveOffTrigger, false))
        animator->SetTrigger("Off");
}

// Emptied, so that the next words count as the first again.
void OffComponent::OnDisabled() { guideText->text = ""; }
