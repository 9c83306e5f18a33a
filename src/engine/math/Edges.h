#pragma once

// Widths along the four sides of a rectangle.
struct Edges {
    float left = 0, bottom = 0, right = 0, top = 0;

    friend bool operator==(const Edges&, const Edges&) = default;
    bool Any() const { return left > 0 || bottom > 0 || right > 0 || top > 0; }
};
