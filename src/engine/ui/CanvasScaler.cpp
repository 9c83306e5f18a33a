/*
 * Turns a screen size into the pixels per canvas unit that Canvas::FitToScreen applies.
 */
#include "engine/ui/CanvasScaler.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Screen.h"

REGISTER_COMPONENT(CanvasScaler)

float CanvasScaler::ScaleFor(Vec2 screen) const {
    if (scaleMode == ScaleMode::constantPixelSize)
        return scaleFactor;
    if (scaleMode == ScaleMode::constantPhysicalSize) {
        // In the order of PhysicalUnit, so the two must change together. At 96 dots per inch a
        // point gets 96 / 72 = 1.33 pixels.
        constexpr float perInch[] = {2.54f, 25.4f, 1, 72, 6};
        return Screen::dotsPerInch / perInch[int(physicalUnit)];
    }
    float wide = screen.x / referenceResolution.x, high = screen.y / referenceResolution.y;
    switch (matchMode) {
        case ScreenMatchMode::expand:
            return std::min(wide, high);
        case ScreenMatchMode::shrink:
            return std::max(wide, high);
        default:
            // Blended as logarithms, so that ratios of 2 and .5 meet halfway at 1, not at 1.25.
            return std::exp2(Lerp(std::log2(wide), std::log2(high), Clamp01(match)));
    }
}
