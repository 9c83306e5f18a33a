#include "engine/gfx/Sprite.h"

#include <png.h>

#include <algorithm>
#include <cstdio>
#include <memory>

#include "engine/base/Log.h"

namespace {

std::vector<uint8_t> ReadPng(const std::string& file) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, file.c_str()))
        return {};
    image.format = PNG_FORMAT_RGBA;
    std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
    // A negative stride turns the rows over.
    if (!png_image_finish_read(&image, nullptr, pixels.data(), -int(image.width * 4), nullptr))
        return {};
    for (size_t i = 0; i < pixels.size(); i += 4)
        for (int c = 0; c < 3; c++)
            pixels[i + c] = uint8_t((pixels[i + c] * pixels[i + 3] + 127) / 255);
    return pixels;
}

}  // namespace

std::vector<uint8_t> SpritePage::ReadPixels() const {
    std::vector<uint8_t> pixels;
    if (file.ends_with(".png")) {
        pixels = ReadPng(file);
    } else if (std::unique_ptr<FILE, int (*)(FILE*)> in{fopen(file.c_str(), "rb"), fclose}) {
        pixels.resize(size_t(width) * height * 4);
        if (fread(pixels.data(), 1, pixels.size(), in.get()) != pixels.size())
            pixels.clear();
    }
    if (pixels.size() != size_t(width) * height * 4) {
        Log::Error("sprite page " + file + " cannot be read; its sprites stay invisible");
        pixels.clear();
    }
    return pixels;
}

const std::shared_ptr<Texture>& SpritePage::GetTexture() const {
    if (!texture || !texture->IsOfThisRenderer()) {
        TextureOptions options;
        options.smaller = true;
        texture = Texture::Create(width, height, TextureFormat::color, options);
        if (texture->Id())
            if (std::vector<uint8_t> pixels = ReadPixels(); !pixels.empty())
                texture->Update(0, 0, width, height, pixels.data());
    }
    return texture;
}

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
            if (place.width <= 1e-4f || place.height <= 1e-4f)
                continue;
            quads[count++] = {
                place, Uv({u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]})};
        }
    return count;
}
