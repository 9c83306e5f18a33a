/*
 * Creates, fills, reads back and deletes textures through the Device. Each texture remembers the
 * session in which its id was made, and calls that use the id later are skipped once another
 * session runs, since the number means nothing there. Colours are multiplied by alpha on the way
 * in through FromImage and divided again in Read; Update passes its bytes on as they are.
 */
#include "engine/gfx/Texture.h"

#include "engine/gfx/Device.h"
#include "engine/gfx/RenderBuffers.h"

namespace {
PixelFormat Stored(TextureFormat format) {
    return format == TextureFormat::field ? PixelFormat::single : PixelFormat::color;
}
}  // namespace

Texture::Texture(int width, int height, TextureFormat format, const TextureOptions& options)
    : width(width), height(height), format(format), options(options) {
    Device& device = Device::Get();
    session = device.Session();
    id = device.CreateTexture(width, height, Stored(format), options.smooth, options.repeat,
                              options.smaller);
}

Texture::~Texture() {
    if (id && session == Device::Get().Session())
        Device::Get().DeleteTexture(id);
}

bool Texture::IsOfThisRenderer() const { return session == Device::Get().Session(); }

std::shared_ptr<Texture> Texture::Create(int width, int height, TextureFormat format,
                                         const TextureOptions& options) {
    return std::shared_ptr<Texture>(new Texture(width, height, format, options));
}

std::shared_ptr<Texture> Texture::FromImage(const Picture& image, const TextureOptions& options) {
    auto texture = Create(image.width, image.height, TextureFormat::color, options);
    // Without an id or pixels the caller still gets a texture, one that knows only its size.
    if (!texture->id || image.Empty())
        return texture;
    std::vector<uint8_t> pixels = image.pixels;
    for (size_t i = 0; i < pixels.size(); i += 4) {
        unsigned alpha = pixels[i + 3];
        if (alpha == 255)
            continue;
        // Adding 127 rounds the division: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
        for (size_t c = i; c < i + 3; c++)
            pixels[c] = uint8_t((pixels[c] * alpha + 127) / 255);
    }
    texture->Update(0, 0, image.width, image.height, pixels.data());
    return texture;
}

void Texture::Update(int x, int y, int width, int height, const uint8_t* pixels) {
    if (id && session == Device::Get().Session())
        Device::Get().UpdateTexture(id, Stored(format), x, y, width, height, pixels,
                                    options.smaller);
}

RenderTexture::RenderTexture(int width, int height, int samples)
    : Texture(width, height, TextureFormat::color, {}), buffers(std::make_unique<Buffers>()) {
    buffers->target = Device::Get().CreateTarget(id, width, height, samples, true);
}

RenderTexture::~RenderTexture() {
    // This body runs before the base destructor, so the target goes before the texture it draws
    // into.
    if (session == Device::Get().Session())
        Device::Get().DeleteTarget(buffers->target);
}

std::shared_ptr<RenderTexture> RenderTexture::Create(int width, int height, int samples) {
    return std::shared_ptr<RenderTexture>(new RenderTexture(width, height, samples));
}

int Texture::MaxSize() { return Device::Get().MaxTextureSize(); }

void Texture::SetSampling(bool smooth, bool repeat) {
    // The options change even without a usable id, so Options() reports what was asked for.
    options.smooth = smooth;
    options.repeat = repeat;
    if (id && IsOfThisRenderer())
        Device::Get().SetSampling(id, smooth, repeat, options.smaller);
}

Picture Texture::Read() const {
    if (!id || !IsOfThisRenderer())
        return {};
    Device& device = Device::Get();
    // The device reads from targets, so the texture is wrapped in one just for this call.
    Target target = device.CreateTarget(id, width, height, 1, false);
    Picture image = device.Read(target);
    device.DeleteTarget(target);
    // Drawn colours are premultiplied; a picture's are not.
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        unsigned alpha = image.pixels[i + 3];
        if (alpha == 0 || alpha == 255)
            continue;
        // 100 at alpha 128 comes back as (25500 + 64) / 128 = 199. A channel above its alpha would
        // pass 255 and wrap around in the byte, hence the min.
        for (size_t c = i; c < i + 3; c++)
            image.pixels[c] = uint8_t(std::min(255u, (image.pixels[c] * 255 + alpha / 2) / alpha));
    }
    return image;
}
