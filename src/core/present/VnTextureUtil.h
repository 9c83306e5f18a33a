#pragma once

#include <memory>

#include <optional>
#include "engine/gfx/Sprite.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Rect.h"

namespace VnTextureExtension {

// The pixels in memory; none for a missing texture.
std::optional<Picture> GetReadableCopy(const Texture* source);

// Fills a block of pixels; what goes wrong is logged. Without `apply` the block is seen together
// with the texture's next one.
void FloodFill(const std::shared_ptr<Texture>& texture, int x, int y, int width, int height,
               Color color, bool apply = true);

}  // namespace VnTextureExtension

// Copies of textures and their parts. Rectangles count pixels; one that doesn't fit fails.
namespace VnTextureUtil {

struct CopyOptions {
    TextureFormat textureFormat = TextureFormat::color;  // a field takes the alpha
    bool mipmaps = false;
    bool applyPMA = false;  // the colours are multiplied by their alpha
};

// A texture of its own with the sprite's part of its page, or with another part of that page.
std::shared_ptr<Texture> ToTexture(const Sprite& s, Rect customRect = {},
                                   const CopyOptions& options = {});
std::shared_ptr<Texture> GetClone(const Texture& t, const CopyOptions& options = {});

// Into the lower left corner of the destination.
void CopyTexture(const Texture& source, Rect sourceRect, Texture& destination);
void CopyTextureApplyPMA(const Texture& source, Rect sourceRect, Texture& destination);
// Whether it is smooth, and whether it repeats.
void CopyTextureAttributesFrom(Texture& destination, const Texture& source);

Rect UVRectToTextureRect(Rect uvRect, int texWidth, int texHeight);
Rect TextureRectToUVRect(Rect textureRect, int texWidth, int texHeight);

}  // namespace VnTextureUtil

// Files name a texture by the sprite that it is a copy of.
template <>
struct CustomFieldType<std::shared_ptr<Texture>> {
    static FieldType Make();
};
