/*
 * Fills blocks of texture pixels and copies textures, or parts of them, into other textures. Fills
 * go through a shared queue: a fitting block is computed at once but uploaded only when a call for
 * the same texture asks for it, and failures there are logged, not thrown. The copying calls all
 * end in Copy, which checks the rectangle, reads the source and writes the part from the
 * destination's corner; its failures reach the caller.
 */
#include "core/present/VnTextureUtil.h"

#include <algorithm>
#include <vector>

#include "core/Error.h"
#include "core/log/Trace.h"
#include "engine/gfx/SpriteLibrary.h"

namespace VnTextureExtension {

std::optional<Picture> GetReadableCopy(const Texture* source) {
    return source ? std::optional(source->Read()) : std::nullopt;
}

void FloodFill(const std::shared_ptr<Texture>& texture, int x, int y, int width, int height,
               Color color, bool apply) {
    struct Block {
        // Weak, so that a waiting block doesn't keep a dropped texture alive.
        std::weak_ptr<Texture> texture;
        int x, y, width, height;
        std::vector<uint8_t> pixels;
    };
    // Shared by all textures and kept between calls, in the order in which the blocks came.
    static std::vector<Block> waiting;
    try {
        if (!texture)
            throw Error("There is no texture to fill.");
        if (x < 0 || y < 0 || x + width > texture->Width() || y + height > texture->Height())
            throw Error::OutOfRange("block");
        std::vector<uint8_t> pixels;
        // The colours are stored multiplied by alpha, four bytes a pixel: {1, 0.5, 0, 0.5} becomes
        // 128, 64, 0, 128.
        for (int i = 0; i < width * height; i++)
            for (float channel : {color.r * color.a, color.g * color.a, color.b * color.a, color.a})
                pixels.push_back(uint8_t(Clamp01(channel) * 255 + 0.5f));
        // Only a block that passed the check gets here, so a wrong one leaves the queue as it was.
        waiting.push_back({texture, x, y, width, height, std::move(pixels)});
        if (!apply)
            return;
        // Oldest first, so that where blocks overlap the later one wins.
        for (const Block& block : waiting)
            if (block.texture.lock() == texture)
                texture->Update(block.x, block.y, block.width, block.height, block.pixels.data());
        // Drops what was just uploaded, and blocks whose texture is gone; those of other living
        // textures go on waiting.
        std::erase_if(waiting, [&](const Block& block) {
            return block.texture.expired() || block.texture.lock() == texture;
        });
    } catch (const std::exception& error) {
        vn::traceError(error);
    }
}

}  // namespace VnTextureExtension

namespace VnTextureUtil {

static void Copy(const Texture& source, Rect area, Texture& destination, bool applyPMA) {
    // Fractions are cut off towards zero before the check, so a left edge of -0.5 counts as 0 and
    // passes.
    int left = int(area.x), low = int(area.y), width = int(area.width), height = int(area.height);
    if (std::min({left, low, width, height}) < 0 || left + width > source.Width() ||
        low + height > source.Height() || width > destination.Width() ||
        height > destination.Height())
        throw Error::OutOfRange("sourceRect");
    Picture picture = source.Read();
    if (picture.Empty())  // nothing is drawn in this run
        return;
    std::vector<uint8_t> pixels;
    // Row by row: with a width of 4, i = 6 is column 2 of row 1 in the rectangle.
    for (int i = 0; i < width * height; i++) {
        const uint8_t* pixel = picture.At(left + i % width, low + i / width);
        uint8_t alpha = pixel[source.Format() == TextureFormat::field ? 0 : 3];
        // Textures keep their colours multiplied by alpha once in any case.
        float factor = alpha / 255.f * (applyPMA ? alpha / 255.f : 1);
        // Only a colour destination gets the three colour bytes; otherwise a pixel is its alpha
        // byte alone. A channel of 200 with alpha 128 is stored as 100, or as 50 with applyPMA.
        for (int channel = 0; destination.Format() == TextureFormat::color && channel < 3;
             channel++)
            pixels.push_back(uint8_t(pixel[channel] * factor + .5f));
        pixels.push_back(alpha);
    }
    destination.Update(0, 0, width, height, pixels.data());
}

void CopyTexture(const Texture& source, Rect sourceRect, Texture& destination) {
    Copy(source, sourceRect, destination, false);
}
void CopyTextureApplyPMA(const Texture& source, Rect sourceRect, Texture& destination) {
    Copy(source, sourceRect, destination, true);
}

void CopyTextureAttributesFrom(Texture& destination, const Texture& source) {
    destination.SetSampling(source.Options().smooth, source.Options().repeat);
}

static std::shared_ptr<Texture> CopyOf(const Texture& source, Rect area,
                                       const CopyOptions& options) {
    // A negative size becomes 0 here, so that it is Copy that refuses the rectangle, with its own
    // error.
    auto copy = Texture::Create(std::max(0, int(area.width)), std::max(0, int(area.height)),
                                options.textureFormat, {.smaller = options.mipmaps});
    CopyTextureAttributesFrom(*copy, source);
    Copy(source, area, *copy, options.applyPMA);
    return copy;
}

std::shared_ptr<Texture> ToTexture(const Sprite& s, Rect customRect, const CopyOptions& options) {
    if (!s.page)
        throw Error::Missing("sprite page");
    // An all-zero customRect stands for the sprite's own part. Any other counts from the corner of
    // the page, not of the sprite.
    return CopyOf(*s.page->GetTexture(), customRect == Rect() ? s.pixels : customRect, options);
}

std::shared_ptr<Texture> GetClone(const Texture& t, const CopyOptions& options) {
    return CopyOf(t, {0, 0, float(t.Width()), float(t.Height())}, options);
}

// Neither rounds nor limits: {0.25, 0.5, 0.5, 0.5} of a 200 by 100 texture is {50, 50, 100, 50}.
Rect UVRectToTextureRect(Rect uvRect, int texWidth, int texHeight) {
    float w = float(texWidth), h = float(texHeight);
    return {uvRect.x * w, uvRect.y * h, uvRect.width * w, uvRect.height * h};
}

// Limits each number to 0..1 by itself: {-20, 0, 100, 50} of 200 by 100 gives {0, 0, 0.5, 0.5},
// the width not shortened. A texture size of 0 gives 0, which avoids dividing by it.
Rect TextureRectToUVRect(Rect textureRect, int texWidth, int texHeight) {
    auto share = [](float part, int whole) {
        return whole == 0 ? 0 : Clamp01(part / float(whole));
    };
    return {share(textureRect.x, texWidth), share(textureRect.y, texHeight),
            share(textureRect.width, texWidth), share(textureRect.height, texHeight)};
}

}  // namespace VnTextureUtil

FieldType CustomFieldType<std::shared_ptr<Texture>>::Make() {
    FieldType type;
    type.name = "sprite";
    type.parse = [](void* value, std::string_view text) {
        // Empty text, an unknown sprite and a sprite without a page all leave the field null.
        // Otherwise each parse makes a new texture.
        const Sprite* sprite = text.empty() ? nullptr : SpriteLibrary::Shared().Get(text);
        *static_cast<std::shared_ptr<Texture>*>(value) =
            sprite && sprite->page ? VnTextureUtil::ToTexture(*sprite) : nullptr;
    };
    return type;
}
