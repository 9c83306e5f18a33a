#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Edges.h"
#include "engine/math/Rect.h"

// A sheet that many sprites share, or a single large picture.
struct SpritePage {
    std::string file;
    int width = 0, height = 0;

    // Read from disk and sent to the graphics card when something first draws with it.
    const std::shared_ptr<Texture>& GetTexture() const;
    void UnloadIfUnused() const {
        if (texture.use_count() == 1)
            texture = nullptr;
    }

    // Of a baked sheet: premultiplied, from the lowest row up; empty when it cannot be read.
    std::vector<uint8_t> ReadPixels() const;

private:
    mutable std::shared_ptr<Texture> texture;
};

// One piece of a sprite, ready to draw: where it goes and what part of the page it shows.
struct SpriteQuad {
    Rect place;
    Rect uv;  // 0 to 1, y up
};

// A picture of the interface: a rectangle of a page.
struct Sprite {
    std::string path;                  // "UI/UI_Icon/ui_icon_gold"
    std::string name;                  // "ui_icon_gold"
    const SpritePage* page = nullptr;  // none: nothing of that name exists, draw a named box
    Rect pixels;                       // in its page, from the lower left corner
    Edges border;    // in pixels: corners and edges that keep their size when the middle stretches
    Edges overhang;  // in pixels: outline and shadow that reach past the widget's rectangle
    float pixelsPerUnit = 2;

    // In canvas units, without what hangs over.
    Vec2 NativeSize() const;
    Rect Uv() const { return Uv(pixels); }

    // The pieces that fill a widget's rectangle, from the lower left to the upper right: nine at
    // most for a sprite with borders, otherwise one. Borders shrink together when the widget is
    // smaller than they are, so round ends stay round. A borderScale of 2 doubles them.
    int Quads(const Rect& widget, std::array<SpriteQuad, 9>& quads, float borderScale = 1) const;

private:
    Rect Uv(const Rect& part) const;
};

// Scene files name a sprite by its path or its name.
template <>
struct CustomFieldType<const Sprite*> {
    static FieldType Make();
};
