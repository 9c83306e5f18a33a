#pragma once

#include "engine/ui/Graphic.h"

// A line through points in its own units around the pivot.
class Polyline : public Graphic {
    COMPONENT(Polyline, Graphic, points, thickness)

    std::vector<Vec2> points;
    float thickness = 4;

    void Draw(UiPainter& painter) override;
    bool Hits(Vec2 local) const override { return false; }
};
