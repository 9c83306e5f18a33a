/*
 * Turns shapes in a graphic's own units into screen vertices with faded colours and appends them
 * to the draw list.
 */
#include "engine/ui/UiPainter.h"

static ByteColor Light(Color color, float glow) {
    return Color{color.r * glow, color.g * glow, color.b * glow, 0};
}

void UiPainter::Quad(const Rect& rect, const Rect& uv, Color color) {
    // Fades the colour only; the light comes from the glow alone.
    color.a *= alpha;
    ByteColor bytes = color, light = Light(color, glow);
    UiVertex quad[4] = {
        {ToScreen(rect.Min()), uv.Min(), bytes, light},
        {ToScreen({rect.x + rect.width, rect.y}), {uv.x + uv.width, uv.y}, bytes, light},
        {ToScreen(rect.Max()), uv.Max(), bytes, light},
        {ToScreen({rect.x, rect.y + rect.height}), {uv.x, uv.y + uv.height}, bytes, light}};
    list.Quad(quad);
}

void UiPainter::Polygon(std::span<const Vec2> corners, std::span<const Vec2> uvs, Color color) {
    color.a *= alpha;
    ByteColor bytes = color;
    std::vector<UiVertex> vertices;
    std::vector<uint32_t> indices;
    // Reads a uv for each corner, so there must be at least as many.
    for (size_t i = 0; i < corners.size(); ++i)
        vertices.push_back({ToScreen(corners[i]), uvs[i], bytes});
    // A fan around corner 0: five corners give 0 1 2, 0 2 3 and 0 3 4.
    for (uint32_t i = 2; i < corners.size(); ++i)
        indices.insert(indices.end(), {0, i - 1, i});
    list.Triangles(vertices, indices);
}
