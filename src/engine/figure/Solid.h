#pragma once

#include <array>
#include <vector>

#include "engine/math/Vec.h"

// One simple solid of a recipe: a ball, a box, something turned on a lathe, a rope or a plate.
struct Solid {
    enum class Shape { ball, box, turned, rope, plate };

    // Where it stands: pairs of joints and "mirror" give it more than one copy.
    struct Copy {
        int joint = 0;
        bool mirrored = false;
    };

    Shape shape = Shape::ball;
    std::vector<float> numbers;  // sizes, a profile, a path or an outline, by shape
    Vec3 lowColor, highColor;    // runs from the bottom, or the start of a rope, to the other end
    Vec3 place, turn;
    Vec3 stretch{1, 1, 1};  // what the figure makes of a body's own proportions
    std::vector<Copy> copies;

    float taper = 1;
    float round = -1;  // of edges; -1 leaves it to the shape
    float cutLow = -1, cutHigh = 1;
    float square = 0;
    float flat = 1;
    float bevel = -1;
    float dome = 0;
    float hoop = 0;
    float shine = 0, glow = 0, sway = 0;
    float sides = 0, smooth = 0;
    float ring = 0, ringRadius = 0, ringArc = 360;
    bool open = false, sideways = false;
    bool thin = false;  // no line, no shadow
    bool soft = false;  // puts no baked shade on others
};

struct SolidMesh {
    std::vector<Vec3> points;
    std::vector<std::array<int, 3>> triangles;
    std::vector<float> rise;  // of each point, 0 to 1, for colours that run

    int Add(Vec3 point) {
        points.push_back(point);
        return int(points.size()) - 1;
    }
    void Triangle(int a, int b, int c) { triangles.push_back({a, b, c}); }
    void Quad(int a, int b, int c, int d) {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }
};

// How closely meshes follow the round.
struct Roundness {
    float error;  // a circle may be this far from round, in the solid's own units
    bool near;    // portraits: worn edges, round ends, smooth curves
    float scale;  // of the figure
};

// The solid in the space of its joint, before it is placed there. Empty when it is too small to be
// seen at that roundness.
SolidMesh BuildSolid(const Solid& solid, const Roundness& roundness);

// A flat outline with thickness: blades, ears, wings.
SolidMesh PlateFromOutline(std::vector<Vec2> outline, float thickness, float bevel, float dome,
                           bool near);

// On a smooth curve from b to c; a and d are the points before and after.
template <class T>
T OnCurve(T a, T b, T c, T d, float t) {
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
            (b * 3 - a - c * 3 + d) * (t * t * t)) *
           0.5f;
}
