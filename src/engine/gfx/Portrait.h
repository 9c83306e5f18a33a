#pragma once

#include <string_view>

#include "engine/figure/Figure.h"
#include "engine/gfx/Picture.h"
#include "engine/gfx/WorldView.h"

class Renderer;

// Pictures of heroes and monsters for the interface, from the same recipes as those that fight.
// Figures must be of portrait quality. Elements: fire, water, nature, dark, light, none.
namespace Portrait {
constexpr int iconSize = 256;
constexpr int illustrationWidth = 512, illustrationHeight = 900;

// Head and shoulders before rays of the element. All heroes are shown at one size, others as large
// as they fit.
Picture Icon(Renderer& renderer, const Figure& figure, std::string_view element, bool hero);

// The whole hero in the pose of the clip "portrait", on a floating scrap of meadow (the prop
// "isle").
Picture Illustration(Renderer& renderer, const Figure& hero, const Figure& isle,
                     std::string_view element);
}  // namespace Portrait
