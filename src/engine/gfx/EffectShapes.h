#pragma once

#include <memory>
#include <vector>

#include "engine/gfx/EffectBatch.h"

// The texture with all shapes of effects: drawn by formula, digits from the game's font. Its first
// channel is the form, its second the hot core.
namespace EffectShapes {
constexpr int cell = 128, columns = 4, rows = 8;
constexpr int width = cell * columns, height = cell * rows;

// A place inside a shape (0 to 1 both ways) as a place in the texture.
Vec2 Place(EffectShape shape, Vec2 inside);

std::vector<uint8_t> Draw();  // two bytes a texel, from the lowest row up
}  // namespace EffectShapes
