/*
 * Draws a life bar as layered quads: trough, lost part, fill and a light strip. Draw also moves
 * the lost part on by the game time since the last draw, so there is no separate update.
 */
#include "presentation/units/LifeBarImage.h"

#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(LifeBarImage)

namespace {
constexpr float half = 0.5f, quarter = 0.25f;
}

Color LifeBarImage::Shown() const {
    // The limits themselves don't warn: exactly 0.5 still shows the plain colour. Below a quarter
    // a clear quarterColor gives the plain colour too, even if halfColor is set.
    const Color& warning = fillAmount < quarter ? quarterColor : halfColor;
    return fillAmount < half && warning.a > 0 ? warning.WithAlpha(warning.a * color.a) : color;
}

void LifeBarImage::Draw(UiPainter& painter) {
    double now = Clock::GameTime();
    float passed = float(now - drawnAt);
    drawnAt = now;
    // Shrinks by five times the gap per second, but at least 0.35: a gap of 0.4 closes at 2 per
    // second, one below 0.07 at 0.35. The outer max stops it at the fill and lifts it along when
    // life is healed.
    lost = std::max(fillAmount, lost - passed * std::max(0.35f, (lost - fillAmount) * 5));

    Rect bar = object->rect->LocalRect();
    Color shown = Shown(), trough = troughColor;
    if (quarterColor.a > 0 && fillAmount < quarter) {
        constexpr float pulseSeconds = 0.55f;
        float pulse = 0.5f + 0.5f * std::sin(float(std::fmod(now / pulseSeconds, 1)) * 2 * Pi);
        // The pulse runs from 0 to 1, so the bar grows by 1 to 2.5 on each side.
        float grown = 1 + 1.5f * pulse;
        bar = {bar.x - grown, bar.y - grown, bar.width + 2 * grown, bar.height + 2 * grown};
        shown = Lerp(shown, Color{1, 1, 1, shown.a}, 0.35f * pulse);
        // The less is left, the more the empty part and a frame have to warn.
        trough = Lerp(trough, quarterColor.WithAlpha(trough.a), 0.15f + 0.45f * pulse);
        painter.list.Begin(nullptr);
        painter.Quad({bar.x - 2.5f, bar.y - 2.5f, bar.width + 5, bar.height + 5}, {},
                     quarterColor.WithAlpha(quarterColor.a * color.a));
    }
    painter.list.Begin(nullptr);
    painter.Quad({bar.x - 1, bar.y - 1, bar.width + 2, bar.height + 2}, {}, trough);
    float filled = bar.width * Clamp01(fillAmount);
    if (lost > fillAmount)
        painter.Quad({bar.x + filled, bar.y, bar.width * lost - filled, bar.height}, {}, lostColor);
    painter.Quad({bar.x, bar.y, filled, bar.height}, {}, shown);
    Color light = Lerp(shown, Color{1, 1, 1, shown.a}, 0.4f);
    painter.Quad({bar.x, bar.y + bar.height * 0.6f, filled, bar.height * 0.4f}, {}, light);
}
