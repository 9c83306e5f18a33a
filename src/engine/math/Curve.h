#pragma once

#include <vector>

// A smooth line through a few points, each with its slope. It is level before the first one.
struct Curve {
    struct Point {
        float time, value;
        float slope = 0;
    };
    std::vector<Point> points;  // by time
    bool pingPong = false;      // behind the last point it goes back and forth, else it is level

    bool Empty() const { return points.empty(); }
    float At(float time) const;  // 0 when empty
};
