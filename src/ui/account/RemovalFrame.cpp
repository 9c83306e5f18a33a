/*
 * Keeps the removal button locked until the typed text equals the placeholder's phrase, then sends
 * the request and closes before it calls `removed`.
 */
#include "ui/account/RemovalFrame.h"

#include "core/present/VnWidgetExtension.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(RemovalFrame)

void RemovalFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    // A phrase left from an earlier visit would leave the button ready at once.
    inputField->SetTextSilently("");
    RefreshButtonConfirm();
}

void RemovalFrame::RefreshButtonConfirm() {
    // Read from the label at each check, so what the field shows is what has to be typed, to the
    // letter.
    const std::string& phrase = inputField->placeholder->GetComponent<Label>()->text;
    VnWidgetExtension::SetInteractableExt(buttonConfirm, inputField->Text() == phrase);
}

void RemovalFrame::AskForRemoval(bool guestLogined, bool gdpr, std::function<void()> removed) {
    UiSound::Play(&AudioClips::closeSound);
    Ask(buttonConfirm, "/removeAccount",
        Json::Object({{"removeFlag", true}, {"guestLogined", guestLogined}, {"gdpr", gdpr}}),
        [this, removed](const Json&) {
            SetOff();
            removed();
        });
}
