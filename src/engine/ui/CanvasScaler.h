#pragma once

#include "engine/math/Vec.h"
#include "engine/scene/Component.h"

ENUM(ScaleMode, constantPixelSize, scaleWithScreenSize, constantPhysicalSize)
ENUM(ScreenMatchMode, matchWidthOrHeight, expand, shrink)
ENUM(PhysicalUnit, centimeters, millimeters, inches, points, picas)

// Says how many screen pixels a unit of its canvas has.
class CanvasScaler : public Component {
    COMPONENT(CanvasScaler, Component, scaleMode, scaleFactor, referenceResolution, matchMode,
              match, physicalUnit)

    ScaleMode scaleMode = ScaleMode::scaleWithScreenSize;
    float scaleFactor = 1;  // of the constant pixel size
    Vec2 referenceResolution{1280, 720};
    ScreenMatchMode matchMode = ScreenMatchMode::expand;
    float match = 0;  // 0 follows the width, 1 the height
    PhysicalUnit physicalUnit = PhysicalUnit::points;

    float ScaleFor(Vec2 screen) const;
};
