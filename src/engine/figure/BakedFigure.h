#pragma once

#include <cstdint>
#include <string>

#include "engine/figure/Figure.h"

// Figures as the build leaves them: small, and read without any building.

// "source" stands for everything that the figure was made from. Throws when it cannot be written.
void SaveFigure(const Figure& figure, uint64_t source, const std::string& path);

// Throws when the file is missing, damaged or of another version.
Figure ReadBakedFigure(const std::string& path);

// What a baked file was made from; 0 without a readable one.
uint64_t BakedSource(const std::string& path);
