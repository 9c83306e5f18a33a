#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gfx/EffectBatch.h"

// One burst of sprites, or a crescent swept around the unit: a line of an effect's recipe.
struct EffectBurst {
    EffectShape shape = EffectShape::dot;
    bool arc = false;
    int count = 1;
    float start = 0, life = .3f;
    float size = 1, lastSize = 1, length = 1;
    Vec3 color{1, 1, 1}, lastColor{1, 1, 1};
    float alpha = 1, cover = .38f;  // cover: how much of what lies behind is hidden

    Vec3 from;  // where it begins, seen from the unit
    float spread = 0, ring = -1;
    float out = 0, up = 0, fall = 0;
    float turn = 0, lastTurn = 0;
    float sweepFrom = 0, sweepTo = 0, radius = 1, width = .5f, tilt = 0;  // of an arc

    bool flat = false, upright = false, aim = false, ahead = false;
    bool facing = false;  // ring, spread and flight lie in the picture, not on the ground
    bool hold = false;    // goes on for as long as the effect is shown
    bool even = false;    // no chance in it
};

// How an effect is shown now.
struct EffectMoment {
    Vec3 position;
    float heading = 0;  // degrees from +z towards +x
    double time = 0;    // seconds since it began, which may be days ago
    float scale = 1;
    Vec3 stretch{1, 1, 1};  // of the places of its sprites, not of their sizes
    int seed = 0;           // different chances for the same effect
    float alpha = 1;
    Vec3 tint{1, 1, 1};
    bool flipX = false;  // each sprite is its own mirror image; its place is up to `heading`
};

// Bursts of light and smoke as a function of time: nothing is simulated or kept, so an effect can
// be shown at any moment, played at any speed, and costs nothing while it is not seen.
class EffectRecipe {
public:
    // Throws a RecipeError that names file and line.
    static EffectRecipe Read(const std::string& path);

    void Show(EffectBatch& batch, const EffectMoment& moment) const;

    const std::string& Name() const { return name; }
    float Seconds() const { return seconds; }  // lasting ones end when their owner does
    bool Lasting() const { return lasting; }

private:
    std::string name;
    float seconds = 0;
    bool lasting = false;
    std::vector<EffectBurst> bursts;
};

// All effects of a folder by name, each read when first asked for.
class EffectLibrary {
public:
    explicit EffectLibrary(std::string folder) : folder(std::move(folder)) {}

    // An unknown or faulty effect is reported once and shows nothing.
    const EffectRecipe& Get(std::string_view name);
    std::vector<std::string> Names() const;  // in order

private:
    std::string folder;
    std::map<std::string, EffectRecipe, std::less<>> effects;
};
