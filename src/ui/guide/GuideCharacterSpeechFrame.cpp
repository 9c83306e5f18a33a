/*
 * Fills a speech bubble and passes the tap on its button to the listeners of eventOnClickNext.
 */
#include "ui/guide/GuideCharacterSpeechFrame.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/TweenVnExtension.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(GuideCharacterSpeechFrame)

void GuideCharacterSpeechFrame::OnCreated() {
    buttonNext->eventClick.Add(this, &GuideCharacterSpeechFrame::OnClickNext);
}

void GuideCharacterSpeechFrame::OnEnabled() {
    using namespace TweenVnExtension;
    auto* arrow = buttonNext->object->Find("Image")->GetComponent<Image>();
    // The yoyo swings between 0 and the value it starts from, so the arrow has to be opaque first.
    DOFadeComplete(arrow, 1);
    SetLinkDefault(DOFade(arrow, 0, 0.25f, ClockKind::real).SetLoops(-1, TweenLoop::yoyo), object);
}

void GuideCharacterSpeechFrame::SetCharacterSpeech(const std::string& uniqueId,
                                                   const std::string& characterName,
                                                   const std::string& speech) {
    imageCharacter->sprite = CharacterIconSystem::GetIllust(uniqueId);
    // The name arrives translated, while `speech` is still a key.
    textName->text = characterName;
    textSpeech->text = LocalizeString::Format(LocalizeManager::GetString(speech),
                                              User::instance->userInfo->userNickName);
}

void GuideCharacterSpeechFrame::OnClickNext() {
    // Hidden before the event, so that a listener may show the bubble again for the next step.
    object->SetActive(false);
    eventOnClickNext();
}
