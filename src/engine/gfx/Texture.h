#pragma once

#include <cstdint>
#include <memory>

#include "engine/gfx/Picture.h"

enum class TextureFormat {
    color,  // four channels, premultiplied by alpha
    field,  // one channel: a distance field or a mask
};

struct TextureOptions {
    bool smooth = true;    // false keeps hard pixels
    bool repeat = false;   // else the edge goes on for ever
    bool smaller = false;  // keeps halved copies, for pictures that are drawn much smaller

    // Texels over which a distance field rises from 0 to 1; text edges are exactly as soft as one
    // screen pixel because of it.
    float fieldRange = 16;
};

// A picture on the graphics card. Its place (0, 0) is the lower left corner, (1, 1) the upper
// right one. Start the renderer first: without one, or with the null renderer, textures only know
// their size.
class Texture {
public:
    static std::shared_ptr<Texture> FromImage(const Picture& picture, const TextureOptions& = {});
    static std::shared_ptr<Texture> Create(int width, int height, TextureFormat format,
                                           const TextureOptions& = {});
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    TextureFormat Format() const { return format; }
    const TextureOptions& Options() const { return options; }

    // Replaces a part. Rows from the lowest up, without gaps: four premultiplied bytes a pixel for
    // colours, one for a field.
    void Update(int x, int y, int width, int height, const uint8_t* pixels);

    // What it holds now; waits for the graphics card. Empty with the null renderer. A field's
    // values are the red of the picture.
    Picture Read() const;
    void SetSampling(bool smooth, bool repeat);

    static int MaxSize();  // of one side; 0 with the null renderer

    unsigned Id() const { return id; }  // of the graphics library; 0 without one
    bool IsOfThisRenderer() const;      // false once another one has started

protected:
    Texture(int width, int height, TextureFormat format, const TextureOptions& options);

    int width, height;
    TextureFormat format;
    TextureOptions options;
    unsigned id = 0;
    int session = 0;  // of the renderer that owns the id
};

// A texture that cameras and interfaces can draw into.
class RenderTexture : public Texture {
public:
    // Samples above 1 smooth the edges of figures.
    static std::shared_ptr<RenderTexture> Create(int width, int height, int samples = 1);
    ~RenderTexture() override;

    struct Buffers;
    const Buffers* GetBuffers() const { return buffers.get(); }

private:
    RenderTexture(int width, int height, int samples);
    std::unique_ptr<Buffers> buffers;
};
