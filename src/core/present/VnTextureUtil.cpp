#include "core/present/VnTextureUtil.h"

#include <algorithm>
#include <vector>

#include "core/Error.h"
#include "core/log/Trace.h"

namespace VnTextureUtil {

std::shared_ptr<Texture> ToTexture(const Sprite& s, Rect customRect) {
    if (!s.page)
        throw Error::Missing("sprite page");
    Rect area = customRect == Rect() ? s.pixels : customRect;
    int width = int(area.width), height = int(area.height);
    std::vector<uint8_t> page = s.page->ReadPixels(), pixels;
    if (area.x < 0 || area.y < 0 || area.Max().x > float(s.page->width) ||
        area.Max().y > float(s.page->height) || page.empty())
        throw Error::OutOfRange("customRect");
    for (int row = int(area.y); row < int(area.y) + height; row++) {
        auto first = page.begin() + ptrdiff_t(row * s.page->width + int(area.x)) * 4;
        pixels.insert(pixels.end(), first, first + ptrdiff_t(width) * 4);
    }
    auto texture = Texture::Create(width, height, TextureFormat::color);
    texture->Update(0, 0, width, height, pixels.data());
    return texture;
}

void FloodFill(Texture& texture, int x, int y, int width, int height, Color color) {
    try {
        if (x < 0 || y < 0 || x + width > texture.Width() || y + height > texture.Height())
            throw Error::OutOfRange("block");
        std::vector<uint8_t> pixels;
        for (int i = 0; i < width * height; i++)
            for (float channel : {color.r * color.a, color.g * color.a, color.b * color.a, color.a})
                pixels.push_back(uint8_t(Clamp01(channel) * 255 + 0.5f));
        texture.Update(x, y, width, height, pixels.data());
    } catch (const std::exception& error) {
        vn::traceError(error);
    }
}

Rect UVRectToTextureRect(Rect uvRect, int texWidth, int texHeight) {
    float w = float(texWidth), h = float(texHeight);
    return {uvRect.x * w, uvRect.y * h, uvRect.width * w, uvRect.height * h};
}

Rect TextureRectToUVRect(Rect textureRect, int texWidth, int texHeight) {
    auto share = [](float part, int whole) {
        return whole == 0 ? 0 : Clamp01(part / float(whole));
    };
    return {share(textureRect.x, texWidth), share(textureRect.y, texHeight),
            share(textureRect.width, texWidth), share(textureRect.height, texHeight)};
}

}  // namespace VnTextureUtil
