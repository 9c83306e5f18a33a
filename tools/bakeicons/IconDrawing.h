#pragma once

#include <string>

#include "Glyphs.h"
#include "Palettes.h"
#include "Picture.h"

// A glyph in its square of 512: dark behind, its palette from light to deep in front.
std::string GlyphBody(const std::string& path, const Palettes::Pair& colours, double outline,
                      const std::string& id, double turn = 0);

// Draws icons. A recipe is "name glyph palette" and, if need be, words for a manner or a badge;
// assets/icons/README.md lists them.
class IconDrawing {
public:
    IconDrawing(const Glyphs& glyphs, const Palettes& palettes)
        : glyphs(glyphs), palettes(palettes) {}

    Picture Draw(const RecipeLine& line, const std::string& folder) const;

private:
    const Glyphs& glyphs;
    const Palettes& palettes;
};
