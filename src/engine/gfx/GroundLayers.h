#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "engine/gfx/Setting.h"

// The brushes that paint a ground. Each takes the words of its recipe line as plain numbers and
// gives a layer that changes the colour of the places it touches.

// Draws the same numbers from the same recipe, on every machine.
class RecipeRandom {
public:
    explicit RecipeRandom(uint32_t seed) : state(seed) {}
    float Next() {
        state = state * 1664525u + 1013904223u;
        return float(state >> 8) * (1 / 16777216.f);
    }
    float Between(float low, float high) { return low + (high - low) * Next(); }
    int Below(int count) { return int(Next() * float(count)) % count; }

private:
    uint32_t state;
};

// Keeps things off the middle or inside it; a radius of zero allows everything.
struct Surroundings {
    Vec2 outside, inside;
    bool Allow(float x, float z) const;
};

struct GroundPath {
    std::vector<Vec2> points;
    float halfWidth = 1;
    float DistanceTo(float x, float z) const;  // of the middle line
};

struct BlobBrush {
    Vec3 color;
    int count = 0;
    float smallest = 1, largest = 1;
    float soft = .25f, mix = 1;
    Surroundings where;
    float fromZ = 0, toZ = 0;
    bool dry = false;  // leaves water alone
};

namespace GroundLayers {
GroundLayer Fill(Vec3 color);
GroundLayer Glow(Vec3 color, Vec2 center, float radius, float strength);
GroundLayer Blobs(const BlobBrush& brush, RecipeRandom& random);
GroundLayer Path(Vec3 color, const GroundPath& path, float soft);
GroundLayer Boards(Vec3 color, Vec3 gap, float width, float length, Rect area);
GroundLayer Stones(Vec3 color, Vec3 gap, float size, float mix, Vec2 inside,
                   std::vector<GroundPath> paths);  // without paths: inside an ellipse
GroundLayer Plates(Vec3 color, Vec3 gap, int count, const Surroundings& where,
                   RecipeRandom& random);
GroundLayer Sea(Vec3 color, Vec3 deep, Rect area);
GroundLayer Specks(Vec3 color, int count, float size, const Surroundings& where,
                   RecipeRandom& random);

// The rounded line through a path's corners.
std::vector<Vec2> Rounded(const std::vector<Vec2>& corners);
}  // namespace GroundLayers
