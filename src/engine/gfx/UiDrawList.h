#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

// A colour in four bytes, not premultiplied.
struct ByteColor {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    ByteColor() = default;
    ByteColor(uint8_t r, uint8_t g, uint8_t b, uint8_t a) : r(r), g(g), b(b), a(a) {}
    ByteColor(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    static uint8_t Byte(float v) { return uint8_t(Clamp01(v) * 255 + .5f); }
};

// One corner of what the interface draws.
struct UiVertex {
    Vec2 position;                // screen pixels from the lower left corner
    Vec2 uv;                      // place in the texture; (0, 0) is its lower left corner
    ByteColor color;              // multiplies the picture; the face of a letter
    ByteColor add{0, 0, 0, 0};    // a letter's outline; of pictures the material fills it in
    ByteColor style{0, 0, 0, 0};  // of letters, see TextStyle
};

// How letters are cut out of a distance field. Its values rise from 0 outside to 1 inside and are
// .5 on the drawn outline of the glyph; so a lower edge makes a heavier letter.
struct TextStyle {
    float edge = .5f;     // where the face begins
    float outline = .5f;  // where the outline begins; at the edge there is none
    float softness = 0;   // of the outermost edge, in field values: for shadows and glows

    operator ByteColor() const {
        return {ByteColor::Byte(edge), ByteColor::Byte(outline), ByteColor::Byte(softness), 0};
    }
};

// Cuts a shape out of what is drawn while it is pushed.
struct UiMask {
    Rect rect;                   // screen pixels
    float radius = 0;            // of its corners; half its height makes a pill or a circle
    float fadeX = 0, fadeY = 0;  // pixels over which the drawing fades towards the edges
    bool inverse = false;        // draws outside only: a hole in a dark layer
};

// Everything one canvas draws, in order from back to front; filled anew each frame.
//
//   list.PushClip(viewport);
//   list.Begin(atlas, material);          // a graphic: one texture, one material
//   list.Quad(rect, uv, color);
//   list.PopClip();
//
// Graphics that don't overlap are drawn together however they are mixed, so their order costs
// nothing as long as they share atlas pages.
class UiDrawList {
public:
    void Clear();

    // The part of the screen that following graphics may touch, cut with the one before.
    void PushClip(const Rect& rect);
    void PopClip();

    // Up to four masks hold at once; more are reported and left out.
    void PushMask(const UiMask& mask);
    void PopMask();

    // Starts a graphic. No texture draws plain colour; no material the default one. Letters need
    // a material of the shader "Text" and a texture of the field format. The sprite's rectangle in
    // the texture matters to blur only.
    void Begin(const std::shared_ptr<Texture>& texture,
               const std::shared_ptr<Material>& material = nullptr,
               const Rect& spriteUv = {0, 0, 1, 1});

    void Quad(const Rect& rect, const Rect& uv, ByteColor color);
    // Corners in the order lower left, lower right, upper right, upper left.
    void Quad(const UiVertex (&corners)[4]);
    void Triangles(std::span<const UiVertex> vertices, std::span<const uint32_t> indices);

    // ---- for the renderer
    struct Graphic {
        std::shared_ptr<Texture> texture;
        std::shared_ptr<Material> material;
        Rect spriteUv;
        int clip = 0, masks = 0;
        uint32_t firstIndex = 0, indexCount = 0;
    };
    const std::vector<Graphic>& Graphics() const { return graphics; }
    const std::vector<UiVertex>& Vertices() const { return vertices; }
    const std::vector<uint32_t>& Indices() const { return indices; }
    const Rect& Clip(int index) const { return clips[index]; }
    const std::vector<UiMask>& Masks(int index) const { return maskSets[index]; }

private:
    std::vector<Graphic> graphics;
    std::vector<UiVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Rect> clips{Everywhere()};
    std::vector<std::vector<UiMask>> maskSets{{}};
    std::vector<int> clipStack{0}, maskStack{0};

    static Rect Everywhere() { return {-1e6f, -1e6f, 2e6f, 2e6f}; }
};
