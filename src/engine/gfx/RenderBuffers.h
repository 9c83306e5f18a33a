#pragma once

#include "engine/gfx/Device.h"
#include "engine/gfx/Texture.h"

// What a render texture is drawn through.
struct RenderTexture::Buffers {
    Target target;
};
