#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "engine/math/Vec.h"

// Finds what a ray hits first among many triangles.
class TriangleTree {
public:
    struct Hit {
        float distance;
        bool fromInside = false;  // the back of a triangle: the ray began inside a solid
    };

    void Add(Vec3 a, Vec3 b, Vec3 c) { triangles.push_back({a, b - a, c - a, a + b + c}); }
    void Build();

    // The reach itself when nothing is nearer.
    Hit Nearest(Vec3 from, Vec3 direction, float reach) const;

private:
    struct Triangle {
        Vec3 corner, toSecond, toThird, middle;
    };
    struct Node {
        Vec3 low, high;
        int first, count;    // of its triangles; a count of 0 has its halves at first and first + 1
        float Vec3::* axis;  // along which it was halved
    };
    void Split(size_t node, int first, int last);

    std::vector<Triangle> triangles;
    std::vector<Node> nodes;
};
