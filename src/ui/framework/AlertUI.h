#pragma once

#include <optional>
#include <string>

#include "engine/loop/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

struct AudioClip;

// The one line of text that tells something in passing. A new one replaces what is showing.
//
//     AlertUI::Show("준비 중입니다.");     translates, and is silent where no toast exists
class AlertUI : public Component {
    COMPONENT(AlertUI, Component, imageAlert, textAlert)
    REQUIRED(imageAlert, textAlert)

    Ref<Image> imageAlert;  // its object is the toast
    Ref<Label> textAlert;
    static inline Ref<AlertUI> instance;
    int delayCallId = -1;

    // Shows the message for so many real seconds, and with 0 until something else ends it. An empty
    // message becomes "경고".
    void ShowAlert(const std::string& message, float duration = 3, std::optional<Color> color = {},
                   const AudioClip* audioClip = nullptr, bool noSound = false);
    void CloseAlert();
    static void Show(std::string_view koreanText);

    void OnCreated() override { instance = this; }
    void OnDestroyed() override;

private:
    void FitToText();

    Tween coming, going;
};
