#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/gfx/Picture.h"

// The graphics card behind plain data: textures, targets, programs and geometry are numbers, a draw
// is one structure. Before a context exists, and with the null renderer, every call works, draws
// nothing and is counted all the same. Only the renderer's own classes use it.

enum class PixelFormat { color, single, pair, numbers };  // numbers: four floats a pixel

enum class VertexValue { number, signedByte, unsignedByte, joint };  // bytes become 0 (or -1) to 1

// One value of a vertex, in the order in which the program numbers its inputs.
struct VertexField {
    int count;
    VertexValue type;
    int offset;
};

enum class Blend { none, premultiplied, brightest };
enum class Cull { none, back, front };

struct DrawCall {
    unsigned program = 0, geometry = 0;
    Blend blend = Blend::none;
    Cull cull = Cull::none;
    bool depthTest = false, depthWrite = false, colorWrite = true;
    int first = 0, count = 0;  // indices where the geometry has them, else vertices
    int firstInstance = 0, instances = 0;
    std::array<unsigned, 4> textures{};
};

// What can be drawn into: a texture behind an optional multisampled buffer.
struct Target {
    unsigned frame = 0, color = 0, depth = 0;  // buffers
    unsigned resolved = 0;                     // the texture's frame; equals `frame` at one sample
    int width = 0, height = 0;
};

class Device {
public:
    static Device& Get();

    // With the functions of a context that is current now.
    void Start();
    void Stop();
    bool Active() const { return active; }
    int Session() const { return session; }  // tells ids of an ended context from living ones

    unsigned CreateTexture(int width, int height, PixelFormat format, bool smooth, bool repeat,
                           bool smaller);
    void SetSampling(unsigned texture, bool smooth, bool repeat, bool smaller);
    int MaxTextureSize() const;
    int MaxSamples() const;
    bool IsSoftware() const { return software; }  // draws without a graphics card
    void UpdateTexture(unsigned texture, PixelFormat format, int x, int y, int width, int height,
                       const void* pixels, bool smaller = false);
    void DeleteTexture(unsigned texture);

    Target CreateTarget(unsigned texture, int width, int height, int samples, bool depth);
    void DeleteTarget(Target& target);
    void UseTarget(const Target& target);
    void Clear(Color color, bool depth);
    void Resolve(const Target& target);  // brings a multisampled picture into its texture
    void CopyTo(const Target& from, const Target& to);
    void ShowInWindow(const Target& from, int windowWidth, int windowHeight);
    Picture Read(const Target& target);
    void Flush();  // lets the driver begin

    // From a file in the shader folder with parts [vertex] and [fragment]; #include and defines
    // work as usual. Samplers are numbered in the order given. 0 and a logged error when it fails.
    unsigned CreateProgram(const std::string& folder, const std::string& file,
                           std::span<const char* const> samplers, const std::string& defines = {});

    // Uniform blocks: every program with a block "Frame" reads slot 0, "Batch" slot 1.
    void SetBlock(int slot, const void* data, size_t size);

    unsigned CreateGeometry(std::span<const VertexField> fields, int stride,
                            std::span<const VertexField> instanceFields = {},
                            int instanceStride = 0);
    void SetVertices(unsigned geometry, const void* data, size_t size, bool changes);
    void SetIndices(unsigned geometry, std::span<const uint32_t> indices, bool changes);
    void SetInstances(unsigned geometry, const void* data, size_t size);
    void DeleteGeometry(unsigned geometry);

    void Draw(const DrawCall& call);

    int drawCalls = 0;
    long triangles = 0;

private:
    struct Geometry {
        unsigned array = 0, vertices = 0, indices = 0, instances = 0;
        int fieldCount = 0, instanceStride = 0;
        std::vector<VertexField> instanceFields;
        bool indexed = false;
    };

    bool active = false, software = false;
    int session = 0;
    std::map<unsigned, Geometry> geometries;
    unsigned lastGeometry = 0;
    std::array<unsigned, 2> blocks{};
    unsigned currentProgram = 0;
    std::array<unsigned, 4> currentTextures{};
};
