/*
 * Brings sprite pages from their files into memory or textures, and cuts sprites into the quads
 * that cover a widget. ReadPixels and GetTexture share ReadRows, which hands them a page in bands.
 * Quads works in the widget's units and takes the matching part of the page from Uv.
 */
#include "engine/gfx/Sprite.h"

#include <algorithm>
#include <fstream>

#include "engine/base/Log.h"

namespace {
// A band of rows at a time: fresh memory for a whole page costs more than reading it.
template <class Use>
void ReadRows(const SpritePage& page, Use use) {
    constexpr int band = 64;  // halves evenly for each smaller copy
    std::vector<uint8_t> pixels(size_t(page.width) * band * 4);
    std::ifstream in(page.file, std::ios::binary);
    for (int y = 0; y < page.height; y += band) {
        // A page of 150 rows comes in bands of 64, 64 and 22. When a read fails, the bands before
        // it have already been handed on.
        int rows = std::min(band, page.height - y);
        if (!in.read(reinterpret_cast<char*>(pixels.data()), page.width * rows * 4))
            return Log::Error("sprite page " + page.file +
                              " cannot be read; its sprites stay invisible");
        use(y, rows, pixels.data());
    }
}
}  // namespace

std::vector<uint8_t> SpritePage::ReadPixels() const {
    std::vector<uint8_t> all;
    ReadRows(*this, [&](int, int rows, const uint8_t* pixels) {
        all.insert(all.end(), pixels, pixels + size_t(width) * rows * 4);
    });
    // A page that broke off is dropped, so callers get all of it or nothing.
    if (all.size() < size_t(width) * size_t(height) * 4)
        all.clear();
    return all;
}

const std::shared_ptr<Texture>& SpritePage::GetTexture() const {
    // A texture that belongs to an earlier renderer is made again.
    if (texture && texture->IsOfThisRenderer())
        return texture;
    // Icons are drawn much smaller than their pictures.
    TextureOptions options;
    options.smaller = true;
    texture = Texture::Create(width, height, TextureFormat::color, options);
    if (texture->Id() == 0)  // nobody will see it
        return texture;
    if (file.ends_with(".png"))
        texture = Texture::FromImage(Picture::LoadPng(file), options);
    else
        ReadRows(*this, [this](int y, int rows, const uint8_t* pixels) {
            texture->Update(0, y, width, rows, pixels);
        });
    return texture;
}

// A picture 120 pixels wide with an overhang of 10 on both sides is 2 units wide at 50 pixels per
// unit.
Vec2 Sprite::NativeSize() const {
    return Vec2{pixels.width - overhang.left - overhang.right,
                pixels.height - overhang.bottom - overhang.top} /
           pixelsPerUnit;
}

Rect Sprite::Uv(const Rect& part) const {
    if (!page)
        return {0, 0, 1, 1};
    float w = float(page->width), h = float(page->height);
    return {part.x / w, part.y / h, part.width / w, part.height / h};
}

int Sprite::Quads(const Rect& widget, std::array<SpriteQuad, 9>& quads, float borderScale) const {
    // The widget is the picture without its overhang: 120 pixels with 10 over on both sides, on a
    // widget 200 wide, are stretched by 2 and reach 20 beyond it on either side.
    if (!border.Any()) {
        // The overhang grows with the picture.
        float sx = widget.width / std::max(1.f, pixels.width - overhang.left - overhang.right);
        float sy = widget.height / std::max(1.f, pixels.height - overhang.bottom - overhang.top);
        quads[0] = {{widget.x - overhang.left * sx, widget.y - overhang.bottom * sy,
                     pixels.width * sx, pixels.height * sy},
                    Uv()};
        return 1;
    }

    float scale = borderScale / pixelsPerUnit;
    float inWidth = (border.left + border.right - overhang.left - overhang.right) * scale;
    float inHeight = (border.bottom + border.top - overhang.bottom - overhang.top) * scale;
    // Borders that need 40 in a widget 30 wide shrink to .75 of their size, in both directions, so
    // that corners keep their shape.
    float fit = 1;
    if (inWidth > widget.width)
        fit = widget.width / inWidth;
    if (inHeight > widget.height)
        fit = std::min(fit, widget.height / inHeight);
    scale *= fit;

    float left = widget.x - overhang.left * scale;
    float right = widget.x + widget.width + overhang.right * scale;
    float bottom = widget.y - overhang.bottom * scale;
    float top = widget.y + widget.height + overhang.top * scale;
    // Corners keep their scale while the middle row and column take up the rest. The page is cut
    // at the same borders, in pixels.
    float x[4] = {left, left + border.left * scale, right - border.right * scale, right};
    float y[4] = {bottom, bottom + border.bottom * scale, top - border.top * scale, top};
    float u[4] = {pixels.x, pixels.x + border.left, pixels.x + pixels.width - border.right,
                  pixels.x + pixels.width};
    float v[4] = {pixels.y, pixels.y + border.bottom, pixels.y + pixels.height - border.top,
                  pixels.y + pixels.height};
    int count = 0;
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            Rect place{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            // Pieces without width or height are left out, so callers may use only as many quads
            // as are returned.
            if (place.width <= 1e-4f || place.height <= 1e-4f)
                continue;
            quads[count++] = {
                place, Uv({u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]})};
        }
    return count;
}
