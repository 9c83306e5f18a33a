#pragma once

#include <cstdint>
#include <memory>

#include "engine/gfx/UiDrawList.h"
#include "engine/math/Affine.h"
#include "engine/text/TextLayout.h"

struct TextDrawOptions {
    uint32_t characters = UINT32_MAX;    // only the first so many, for text that is typed out
    bool atRest = true;                  // letters that don't move stand on whole pixels
    bool crowded = false;                // letters overlap, and a fine line keeps them apart
    std::shared_ptr<Material> material;  // of the shader "Text"; none for the plain one
};

// Adds the letters of a text to what an interface draws. `place` leads from the text's space to
// screen pixels.
void DrawLetters(UiDrawList& list, const TextLayout& text, Color color, const TextPaint& paint,
                 const Affine& place, const TextDrawOptions& options = {});

// Sends letters that are new to the graphics card; once a frame, after all lists are filled and
// before the first is drawn.
void UploadLetters();
