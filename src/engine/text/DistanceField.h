#pragma once

#include <cstdint>
#include <vector>

// Turns a drawn shape into distances from its edge: 0 far outside, 255 far inside, half of that on
// the edge. The field is half as wide and high as the picture, whose sides are even; `reach` is the
// distance in field texels at which the values end.
std::vector<uint8_t> MakeDistanceField(const std::vector<uint8_t>& coverage, int width, int height,
                                       int reach);
