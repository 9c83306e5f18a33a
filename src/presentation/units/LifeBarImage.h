#pragma once

#include "engine/ui/Image.h"

// A small bar drawn in one go: dark trough, what is left of the life, and what was just lost, which
// melts away after it. It may warn: below half in another colour, below a quarter in a third one,
// larger and pulsing.
class LifeBarImage : public Image {
    COMPONENT(LifeBarImage, Image, troughColor, lostColor, halfColor, quarterColor)

    Color troughColor = Color::Rgb(0x141834, 0.88f);
    Color lostColor = Color::Rgb(0xFFF6E6, 0.9f);

    Color halfColor{0, 0, 0, 0}, quarterColor{0, 0, 0, 0};  // clear: always `color`

    void OnEnabled() override { lost = fillAmount; }
    void Draw(UiPainter& painter) override;

private:
    Color Shown() const;

    float lost = 1;  // how far the melting part still reaches
    double drawnAt = 0;
};
