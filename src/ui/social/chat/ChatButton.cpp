#include "ui/social/chat/ChatButton.h"

#include "ui/framework/BackButtonManager.h"
#include "ui/framework/UiSound.h"
#include "ui/social/chat/ChatFrame.h"

REGISTER_COMPONENT(ChatButton)

void ChatButton::OnCreated() {
    buttonChat->eventClick.Add(this, &ChatButton::OnClickChat);
    Show();
}

void ChatButton::OnClickChat() {
    constexpr UiSound::Moment sounds[] = {&AudioClips::costumeSelectSound, &AudioClips::popupUI,
                                          &AudioClips::closeSound};
    toggleIdx = (toggleIdx + 1) % 3;
    Show();
    UiSound::Play(sounds[toggleIdx]);
}

void ChatButton::Close() {
    toggleIdx = 0;
    Show();
    UiSound::Play(&AudioClips::closeSound);
}

void ChatButton::Show() {
    chatSimpleFrame->SetActive(toggleIdx == 0);
    chatFrame->SetActive(toggleIdx == 1);
    if (toggleIdx != 1)
        return;
    BackButtonManager::PartOpened(*chatFrame, [this] { Close(); });
    // Who opens it wants to write. Behind a closed page it only shows again; then the keys lead the
    // party.
    chatFrame->GetComponent<ChatFrame>()->inputField->Activate();
}
