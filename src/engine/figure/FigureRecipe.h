#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/figure/Figure.h"
#include "engine/figure/RecipeLine.h"
#include "engine/figure/Solid.h"

// What a recipe says, with its body and parts taken over and every name resolved.
struct FigureRecipe {
    Figure figure;              // all but the mesh
    std::vector<Solid> solids;  // in the order of the recipe
    std::string body;           // "hero"; empty for scenery
    uint64_t content = 0;       // changes with any file that was read
};

// Reads FOLDER/heroes/archer.txt; bodies and parts stand in FOLDER/bodies and FOLDER/parts.
// Throws a RecipeError.
FigureRecipe ReadFigureRecipe(const std::string& path);
