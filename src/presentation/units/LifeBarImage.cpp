#include "presentation/units/LifeBarImage.h"

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(LifeBarImage)

void LifeBarImage::Draw(UiPainter& painter) {
    double now = Clock::GameTime();
    float passed = float(now - drawnAt);
    drawnAt = now;
    lost = std::max(fillAmount, lost - passed * std::max(0.35f, (lost - fillAmount) * 5));

    Rect bar = object->rect->LocalRect();
    painter.list.Begin(nullptr);
    painter.Quad({bar.x - 1, bar.y - 1, bar.width + 2, bar.height + 2}, {}, troughColor);
    float filled = bar.width * Clamp01(fillAmount);
    if (lost > fillAmount)
        painter.Quad({bar.x + filled, bar.y, bar.width * lost - filled, bar.height}, {}, lostColor);
    painter.Quad({bar.x, bar.y, filled, bar.height}, {}, color);
    Color light = Lerp(color, Color{1, 1, 1, color.a}, 0.4f);
    painter.Quad({bar.x, bar.y + bar.height * 0.6f, filled, bar.height * 0.4f}, {}, light);
}
