/*
 * Holds small widgets that mostly answer a click: one switches a layer, one opens a popup, one
 * shows a toast, and another switches its object off after a time. The buttons' handlers are added
 * on creation and dropped through Release.
 */
#include "ui/framework/widgets/SmallButtons.h"

#include "engine/loop/Clock.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(DelayOffComponent)
REGISTER_COMPONENT(UIToggleButton)
REGISTER_COMPONENT(ButtonDetail)
REGISTER_COMPONENT(MessageButton)

namespace {
// Clears all of the button's click handlers, not just those of the calling component.
void Release(const Ref<Button>& button) {
    if (button)
        button->eventClick.Clear();
}
}  // namespace

void DelayOffComponent::OnFrame() {
    remainTime -= Clock::RealDelta();
    if (remainTime <= 0)
        object->SetActive(false);
}

void UIToggleButton::OnCreated() { button->eventClick.Add(this, &UIToggleButton::OnClickButton); }
void UIToggleButton::OnDestroyed() { Release(button); }

void UIToggleButton::OnClickButton() {
    // Only an alpha of exactly 0 counts as hidden; a half-transparent layer is hidden by the
    // click.
    bool visible = canvasGroup->alpha == 0;
    canvasGroup->alpha = visible ? 1 : 0;
    if (objectMeshCamera)
        objectMeshCamera->SetActive(visible);
    UiSound::Play(&AudioClips::toggleSound);
}

void ButtonDetail::OnCreated() {
    button = GetComponent<Button>();
    button->eventClick.Add(this, &ButtonDetail::OnClickButton);
}
void ButtonDetail::OnDestroyed() { Release(button); }

void ButtonDetail::OnClickButton() {
    // LC looks up title and message at each click, so a changed language takes effect.
    if (PopupSimpleConfirm::instance)
        PopupSimpleConfirm::instance->SetTitleAndDesc(LC(title), LC(message), false, {}, frameSize,
                                                      horizontalAlignmentOption);
}

void MessageButton::OnDestroyed() { Release(button); }

void MessageButton::OnClickButton() {
    if (AlertUI::instance)
        AlertUI::instance->ShowAlert(message);
}
