#pragma once

#include <cstdint>
#include <string>

#include "engine/figure/FigureLibrary.h"
#include "engine/gfx/Picture.h"
#include "engine/gfx/Setting.h"

// The painted ground of a place with the shadows of all that stands still. The alpha channel is
// land; below it lies water. Painting takes up to half a second, so the build does it.
struct GroundPicture {
    Picture image;
    uint64_t source = 0;  // what it was painted from, as the build counts it

    static GroundPicture Paint(const Setting& setting, FigureLibrary& figures);

    // False when the file can't be written; the log names it.
    bool Save(const std::string& file) const;
    static GroundPicture Load(const std::string& file);  // empty without a readable file
    static uint64_t SourceOf(const std::string& file);   // 0 without one
};
