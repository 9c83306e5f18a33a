#pragma once

#include "engine/ui/Image.h"

// A small bar drawn in one go: dark trough, what is left of the life, and what was just lost, which
// melts away after it.
class LifeBarImage : public Image {
    COMPONENT(LifeBarImage, Image, troughColor, lostColor)

    Color troughColor = Color::Rgb(0x141834, 0.88f);
    Color lostColor = Color::Rgb(0xFFF6E6, 0.9f);

    void OnEnabled() override { lost = fillAmount; }
    void Draw(UiPainter& painter) override;

private:
    float lost = 1;  // how far the melting part still reaches
    double drawnAt = 0;
};
