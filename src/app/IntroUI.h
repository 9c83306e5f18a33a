#pragma once

#include <string>

#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

// The story's beginning, for a new player: a picture comes out of the dark while the text types
// itself, and then a blinking button waits. All of it runs on real time.
class IntroUI : public Component {
    COMPONENT(IntroUI, Component, textCanvasGroup, textSkip, buttonNext, imageIntro, pictureGroup,
              textIntro, textSpeed, canvasFadeInDuration, imgFadeInDuration)
    REQUIRED(textCanvasGroup, buttonNext, imageIntro, pictureGroup, textIntro)

    static inline Ref<IntroUI> Instance;

    Ref<CanvasGroup> textCanvasGroup;
    Ref<Label> textSkip, textIntro;
    Ref<Button> buttonNext;
    Ref<Graphic> imageIntro;
    Ref<CanvasGroup> pictureGroup;  // the lights that lie over the picture
    float textSpeed = 1, canvasFadeInDuration = .5f, imgFadeInDuration = 2;
    bool showingAni = false;  // the text is not complete yet

    void EndAni();
    Tween FadeOut();

    void OnCreated() override;
    void OnFirstRun() override;
    void OnDisabled() override;

private:
    void ShowIntro();
    void OnTextEnd();
    Tween FadePicture(float brightness, float seconds);

    std::string _text;
    Tween _textTween, pictureTween;
    bool begun = false;
};
