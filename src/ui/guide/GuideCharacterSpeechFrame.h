#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// A hero speaks to the player: picture, name, words, and a button with a blinking arrow.
class GuideCharacterSpeechFrame : public Component {
    COMPONENT(GuideCharacterSpeechFrame, Component, imageCharacter, textName, textSpeech,
              buttonNext)
    REQUIRED(imageCharacter, textName, textSpeech, buttonNext)

    Ref<Image> imageCharacter;
    Ref<Label> textName, textSpeech;
    Ref<Button> buttonNext;  // its child "Image" is the arrow
    Event<> eventOnClickNext;

    // `speech` is a text's key; {0} in it stands for the player's name.
    void SetCharacterSpeech(const std::string& uniqueId, const std::string& characterName,
                            const std::string& speech);
    void OnClickNext();

    void OnCreated() override;
    void OnEnabled() override;
};
