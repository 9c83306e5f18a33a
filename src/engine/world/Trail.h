#pragma once

#include <deque>

#include "engine/world/Drawable.h"

// A band of light behind something that moves.
class Trail : public Drawable {
    COMPONENT(Trail, Drawable, seconds, width, headColor, tailColor, glow)

    float seconds = 0.25f;  // how long a place stays lit
    float width = 0.3f;
    Color headColor{1, 1, 1, 0.9f}, tailColor{1, 1, 1, 0};
    float glow = 1;  // 0 covers, 1 only adds light

    void OnEnabled() override;
    void Clear() { points.clear(); }
    void Draw(WorldView& view, const Camera& camera) override;

private:
    struct Point {
        Vec3 place;
        double time;
    };
    std::deque<Point> points;
};
