#pragma once

#include <memory>

#include "engine/gfx/Sprite.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Rect.h"

namespace VnTextureUtil {

// A texture of its own with the sprite's part of its page, or with another part given in pixels.
std::shared_ptr<Texture> ToTexture(const Sprite& s, Rect customRect = {});

// Fills a block of pixels; what goes wrong is logged.
void FloodFill(Texture& texture, int x, int y, int width, int height, Color color);

Rect UVRectToTextureRect(Rect uvRect, int texWidth, int texHeight);
Rect TextureRectToUVRect(Rect textureRect, int texWidth, int texHeight);

}  // namespace VnTextureUtil
