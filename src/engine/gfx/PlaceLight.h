#pragma once

#include <string_view>

#include "engine/math/Vec.h"

// The light and air of a place. Colours are red, green, blue, with their strength multiplied in.
struct PlaceLight {
    Vec3 towardsSun{-.45f, .78f, .50f};
    Vec3 sun{.78f, .70f, .52f};
    Vec3 sky{.42f, .50f, .66f};
    Vec3 bounce{.34f, .27f, .30f};  // from the ground up
    Vec3 rim{1, .85f, .55f};
    float rimStrength = .45f;
    Vec3 deep{.35f, .18f, .30f};  // what hidden corners lean towards

    Vec3 shadow{.28f, .20f, .42f};
    float shadowStrength = .55f;

    Vec3 line{.16f, .08f, .18f};  // around heroes and bosses

    Vec3 haze{.55f, .72f, .75f};
    float hazeNear = -6, hazeFar = -26, hazeStrength = .6f;

    // Sunlit middle of the picture and dim edges, as factors.
    Vec3 pool{1.08f, 1.04f, .92f}, edge{.70f, .76f, .92f};
    float poolRadius = 15;

    // By name: a colour, "fog" (near, far, strength) or "radius". False for any other name.
    bool Set(std::string_view what, Vec3 value);
};
