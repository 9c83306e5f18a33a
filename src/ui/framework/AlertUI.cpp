/*
 * Puts one message at a time on a toast that is reused. ShowAlert sets the text, fits the size,
 * moves the toast to where the screen on top wants it, and starts the tweens and the delayed call
 * that ends in CloseAlert. delayCallId and the two tweens belong to the message now showing, so a
 * new message ends those of the one before.
 */
#include "ui/framework/AlertUI.h"

#include <algorithm>
#include <cmath>

#include "core/async/DelayCall.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Utf.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(AlertUI)

namespace {
constexpr int longest = 1024;  // UTF-16 units

// Clamping keeps each channel to two digits, which with the terminator fill the buffer; a channel
// of .5 becomes 80. Alpha is left out.
std::string HexDigits(Color color) {
    char digits[7];
    auto byte = [](float channel) { return int(std::lrint(Clamp01(channel) * 255)); };
    std::snprintf(digits, sizeof digits, "%02X%02X%02X", byte(color.r), byte(color.g),
                  byte(color.b));
    return digits;
}

// How far below its usual place the screen on top wants its messages.
float Lowered(const SceneObject& toast) {
    const BackButtonManager* screens = BackButtonManager::instance;
    const BackButtonElement* top = screens ? screens->GetLastElementNonOffing() : nullptr;
    const SceneObject* place = top && top->frame ? top->frame->Find("Content/Messages") : nullptr;
    // The world distance is divided by the scale to give the toast's own units: 100 at a scale of
    // 2 is 50.
    return place ? (toast.Position().y - place->Position().y) / toast.WorldScale().y : 0;
}
}  // namespace

void AlertUI::Show(std::string_view koreanText) {
    if (instance)
        instance->ShowAlert(LocalizeManager::GetString(koreanText));
}

void AlertUI::ShowAlert(const std::string& message, float duration, std::optional<Color> color,
                        const AudioClip* audioClip, bool noSound) {
    SceneObject* toast = imageAlert->object;
    toast->SetActive(true);
    std::string text = message.empty() ? LocalizeManager::GetString("경고") : message;
    // Cut before the colour tags are added, so that the closing tag is never lost.
    text = CutUtf16(text, longest);
    textAlert->text = color ? "<color=#" + HexDigits(*color) + ">" + text + "</color>" : text;
    FitToText();
    // Back to the usual place first, since Lowered measures from where the toast is now.
    object->rect->SetAnchoredPosition({});
    object->rect->SetAnchoredPosition({0, -Lowered(*toast)});

    // It comes down a little and fades out in its last moment.
    coming.Kill();
    going.Kill();
    Ref<Image> image = imageAlert;
    Ref<CanvasGroup> group = toast->GetComponent<CanvasGroup>();
    auto fade = [group](float alpha) {
        if (group)
            group->alpha = alpha;
    };
    fade(1);
    coming = Tween::Make(
                 .15f, ClockKind::real, [] {},
                 [image, fade](float way) {
                     image->object->rect->contentShift = {0, 16 * (1 - way)};
                     fade(way);
                 })
                 .SetEase(Ease::OutCubic)
                 .Link(toast);

    vn::cancelCall(delayCallId);
    delayCallId = -1;
    if (duration > 0) {
        Ref<AlertUI> self = this;
        delayCallId = vn::delayCallIgnoreTimeScale(duration, [self] {
            if (self)
                self->CloseAlert();
        });
        // With 3 seconds the fade begins after 2.8; below .2 it begins at once and the closing
        // cuts it short.
        going = Tween::Make(
                    .2f, ClockKind::real, [] {}, [fade](float way) { fade(1 - way); })
                    .SetDelay(std::max(duration - .2f, 0.f))
                    .Link(toast);
    }
    if (!noSound && audioClip)
        AudioClips::PlayForUI(audioClip);
    else if (!noSound)
        UiSound::Play(&AudioClips::alertSound);
}

void AlertUI::FitToText() {
    // As wide as the text, within the screen; longer ones get more lines.
    RectTransform& toast = *imageAlert->object->rect;
    RectTransform& label = *textAlert->object->rect;
    Vec2 around = toast.Size() - label.Size();
    float widest = 1040 - around.x;
    // With margins of 40 the label may take 1000 of the 1040: a text of 600 gets 624, one of 2000
    // gets 1000 and wraps. std::clamp needs `widest` to be at least 470, so the margins may not
    // exceed 570.
    float width = std::clamp(textAlert->PreferredSize().x + 24, 470.f, widest);
    toast.SetSize({width + around.x, std::max(56.f, textAlert->PreferredSize(width).y + 24)});
}

void AlertUI::CloseAlert() {
    if (imageAlert)
        imageAlert->object->SetActive(false);
    vn::cancelCall(delayCallId);
    delayCallId = -1;
}

void AlertUI::OnDestroyed() {
    imageAlert = nullptr;
    textAlert = nullptr;
    vn::cancelCall(delayCallId);
}
