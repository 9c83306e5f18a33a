/*
 * Plays the intro as a chain of tweens: a dark second, then picture and text fade in while the
 * text types itself, then the button blinks. EndAni jumps to the end of the text, and FadeOut
 * darkens everything and returns the tween whose completion the caller can wait for. The flag
 * showingAni tells the caller which of the two a touch should call.
 */
#include "app/IntroUI.h"

#include "core/async/VnBehaviourExtension.h"
#include "core/present/TweenShortcuts.h"
#include "core/text/StringUtil.h"
#include "engine/text/Utf.h"
#include "presentation/sound/AudioClips.h"

REGISTER_COMPONENT(IntroUI)

using namespace TweenVnExtension;

namespace {
void SetSounds(bool on) {
    if (AudioClips* clips = AudioClips::Instance)
        for (const AudioClip* clip : {clips->introSound1, clips->introSound2})
            on ? void(AudioClips::PlayForUI(clip, true)) : AudioClips::StopForUI(clip);
}
}  // namespace

void IntroUI::OnCreated() {
    Instance = this;
    showingAni = true;
    imageIntro->color = {0, 0, 0, 1};
    pictureGroup->alpha = textCanvasGroup->alpha = 0;
    buttonNext->object->SetActive(false);
}

void IntroUI::OnFirstRun() {
    DelayCallIgnoreTimeScale(this, 1, [this] { ShowIntro(); });
}

Tween IntroUI::FadePicture(float brightness, float seconds) {
    // The old fade has to go first, or two tweens would write the same brightness. The new one
    // starts from the alpha reached so far: a fade-in stopped at .4 goes from .4 to 0.
    pictureTween.Kill();
    auto show = [this](float value) {
        imageIntro->color = {value, value, value, 1};
        pictureGroup->alpha = value;
    };
    return pictureTween = Tween::To([this] { return pictureGroup->alpha; }, show, brightness,
                                    seconds, ClockKind::real)
                              .SetTarget(this);
}

void IntroUI::ShowIntro() {
    // Both the delayed call and EndAni come here, and a second run would find the label already
    // emptied.
    if (std::exchange(begun, true))
        return;
    DOFade(textCanvasGroup.Get(), 1, canvasFadeInDuration, ClockKind::real).SetEase(Ease::Linear);
    FadePicture(1, imgFadeInDuration).SetEase(Ease::Linear);
    _text = std::exchange(textIntro->text, "");
    // At textSpeed 1 each UTF-16 unit takes .05 seconds, so 100 units take 5 seconds, and 2.5 at
    // textSpeed 2.
    float seconds = float(Utf16Length(_text)) * .05f / textSpeed;
    _textTween = DOTMPText(textIntro, _text, seconds, true, ClockKind::real)
                     .SetEase(Ease::Linear)
                     .Link(object, TweenLink::completeOnDisable)
                     .OnComplete([this] { OnTextEnd(); });
    SetSounds(true);
}

// Also in the dark second before the text begins.
void IntroUI::EndAni() {
    // Without this there would be no text tween to complete during the dark second.
    ShowIntro();
    _textTween.Complete();
}

void IntroUI::OnTextEnd() {
    showingAni = false;
    SetSounds(false);
    buttonNext->object->SetActive(true);
    DOFade(buttonNext->GetComponent<CanvasGroup>(), 0, .25f, ClockKind::real)
        .SetLoops(-1, TweenLoop::yoyo)
        .Link(object);
}

Tween IntroUI::FadeOut() {
    Tweens::Kill(textCanvasGroup.Get());
    DOFade(textCanvasGroup.Get(), 0, .15f, ClockKind::real).SetEase(Ease::OutCubic);
    return FadePicture(0, .15f).SetEase(Ease::OutCubic);
}

void IntroUI::OnDisabled() {
    _textTween.Kill(true);
    SetSounds(false);
}
