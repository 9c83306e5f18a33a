#pragma once

#include <string>

#include "engine/figure/Figure.h"
#include "engine/figure/FigureRecipe.h"

// How far a circle may be from round, in world units.
namespace FigureRoundness {
constexpr float battle = 0.045f;
constexpr float large = 0.015f;
constexpr float scenery = 0.065f;
constexpr float portrait = 0.004f;
}  // namespace FigureRoundness

// Makes the mesh of a recipe, with the shade that its solids throw on each other.
Figure BuildFigure(FigureRecipe recipe, float roundness);

// Reads and builds in one go. Throws a RecipeError that names file and line.
Figure LoadFigure(const std::string& path, float roundness);
