#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/gfx/PlaceLight.h"
#include "engine/math/Affine.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

// A piece of scenery and where it stands.
struct PlacedProp {
    std::string name;  // "oak", of the figures' folder "props"
    Vec3 position;
    float scale = 1, turn = 0;

    Affine World() const { return Affine::From(position, Quat::Yaw(turn), {scale, scale, scale}); }
};

// What the painter mixes at one place of the ground. Water shows waves where land is below one.
struct GroundPaint {
    Vec3 color;
    float land = 1;
};
using GroundLayer = std::function<void(float x, float z, GroundPaint& paint)>;

// A place as its recipe in assets/settings tells it: light, ground in layers, scenery, air.
struct Setting {
    std::string name, about;
    PlaceLight light;
    std::vector<GroundLayer> ground;
    std::vector<PlacedProp> props;

    int shafts = 0, motes = 0;  // slanted light and what drifts in it
    Vec3 shaftColor, moteColor;
    float shaftStrength = .1f;

    // The ground that is painted: enough for every screen and a camera that moves a little.
    static constexpr Rect groundRect{-34, -36, 68, 70};  // x and z
};

// Throws a RecipeError that names file and line.
Setting ReadSetting(const std::string& path);
