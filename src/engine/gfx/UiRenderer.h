#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/gfx/Device.h"
#include "engine/gfx/ShaderProgram.h"
#include "engine/gfx/UiDrawList.h"

// Draws an interface with few calls: graphics of one texture and one way of drawing go together
// wherever nothing that lies between them in the order touches them. Clip rectangles are cut out
// of the triangles themselves, so they never end a batch.
class UiRenderer {
public:
    // "shapes" is the texture of effects, for those that burst over the interface.
    UiRenderer(const std::string& shaderFolder, unsigned shapes);

    void Draw(const UiDrawList& list, const Target& target);

private:
    enum class Way { picture, letters, blur, shine, hologram, particle };

    // The shaders' block "Batch".
    struct Settings {
        Vec4 screen, sprite, special, specialColor;
        Vec4 maskRect[4], maskShape[4];
    };

    // Which parts of the screen a graphic touches: exactly, and in a grid of 64 columns, which
    // says most of the time that two don't meet.
    struct Area {
        Vec2 low, high;
        std::array<uint64_t, 36> cells{};
    };

    struct Batch {
        const Texture* texture = nullptr;
        Way way = Way::picture;
        int masks = 0;
        const Material* material = nullptr;  // where it has settings of its own
        Settings settings;
        std::array<uint64_t, 36> cells{};
        std::vector<Area> areas;
        bool Touches(const Area& area) const;
        std::vector<uint32_t> indices;
    };

    void Add(const UiDrawList& list, const UiDrawList::Graphic& graphic, Vec2 size);
    void Cut(const Rect& clip);
    Batch& BatchFor(const UiDrawList& list, const UiDrawList::Graphic& graphic, Vec2 size,
                    const Area& area);
    static Way WayOf(const Material& material);
    Settings SettingsFor(const UiDrawList& list, const UiDrawList::Graphic& graphic, Way way,
                         Vec2 size) const;

    std::vector<ShaderProgram> programs;  // by way, plain and masked
    unsigned geometry = 0, white = 0, shapes = 0;

    // Kept between frames for their memory.
    std::vector<Batch> batches;
    size_t batchCount = 0;
    std::vector<UiVertex> vertices, corners;
    std::vector<uint32_t> order, indices;
};
