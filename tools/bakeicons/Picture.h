#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Edges.h"

// A sprite on its way to the sheet: first a drawing in SVG or a PNG that is there already, then
// pixels with a place on a page.
struct Picture {
    std::string path;
    std::string svg;
    std::string file;           // the PNG
    int width = 0, height = 0;  // in pixels
    Edges border, overhang;     // in pixels
    float pixelsPerUnit = 2;

    int page = 0, x = 0, y = 0;  // from the upper left corner
};
