/*
 * Records what a canvas draws as flat arrays of vertices and indices, split into graphics. Begin
 * stores the numbers of the clip and mask set then in force, so a later push or pop changes only
 * graphics begun after it. Quad and Triangles extend the last graphic, which keeps the indices of
 * each graphic in one unbroken run.
 */
#include "engine/gfx/UiDrawList.h"

#include <algorithm>

#include "engine/base/Log.h"

void UiDrawList::Clear() {
    graphics.clear();
    vertices.clear();
    indices.clear();
    // Entry 0 stays: the clip that covers everything and the empty mask set, which the stacks
    // start from.
    clips.resize(1);
    maskSets.resize(1);
    clipStack = {0};
    maskStack = {0};
}

void UiDrawList::PushClip(const Rect& rect) {
    Rect before = clips[clipStack.back()];
    Vec2 low{std::max(rect.x, before.x), std::max(rect.y, before.y)};
    Vec2 high{std::min(rect.Max().x, before.Max().x), std::min(rect.Max().y, before.Max().y)};
    // Popping removes only the number from the stack; the rectangle stays for graphics that refer
    // to it. Clips that don't meet give a size of 0, not a negative one.
    clipStack.push_back(int(clips.size()));
    clips.push_back({low.x, low.y, std::max(0.f, high.x - low.x), std::max(0.f, high.y - low.y)});
}

void UiDrawList::PopClip() {
    if (clipStack.size() > 1)
        clipStack.pop_back();
}

void UiDrawList::PushMask(const UiMask& mask) {
    constexpr size_t most = 4;
    std::vector<UiMask> masks = maskSets[maskStack.back()];
    if (masks.size() < most)
        masks.push_back(mask);
    else
        Log::Warning("More than four masks inside each other; the innermost is left out.");
    // A set is pushed even when the mask was left out, so that each PopMask still matches its
    // PushMask.
    maskStack.push_back(int(maskSets.size()));
    maskSets.push_back(std::move(masks));
}

void UiDrawList::PopMask() {
    if (maskStack.size() > 1)
        maskStack.pop_back();
}

void UiDrawList::Begin(const std::shared_ptr<Texture>& texture,
                       const std::shared_ptr<Material>& material, const Rect& spriteUv) {
    graphics.push_back({texture, material ? material : Material::DefaultUi(), spriteUv,
                        clipStack.back(), maskStack.back(), uint32_t(indices.size()), 0});
}

void UiDrawList::Quad(const Rect& rect, const Rect& uv, ByteColor color) {
    Vec2 low = rect.Min(), high = rect.Max(), from = uv.Min(), to = uv.Max();
    Quad({{low, from, color},
          {{high.x, low.y}, {to.x, from.y}, color},
          {high, to, color},
          {{low.x, high.y}, {from.x, to.y}, color}});
}

void UiDrawList::Quad(const UiVertex (&corners)[4]) {
    // Nearly all that an interface draws comes through here, thousands of times a frame.
    if (graphics.empty())
        Begin(nullptr);
    auto first = uint32_t(vertices.size());
    for (const UiVertex& corner : corners)
        vertices.push_back(corner);
    // Two triangles share the diagonal from lower left to upper right. With 10 vertices before,
    // the indices are 10, 11, 12 and 10, 12, 13.
    for (uint32_t corner : {0, 1, 2, 0, 2, 3})
        indices.push_back(first + corner);
    graphics.back().indexCount += 6;
}

void UiDrawList::Triangles(std::span<const UiVertex> corners, std::span<const uint32_t> order) {
    if (graphics.empty())
        Begin(nullptr);
    auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    size_t next = indices.size();
    indices.resize(next + order.size());
    // The caller counts corners from 0; the list counts from its first vertex.
    for (uint32_t corner : order)
        indices[next++] = first + corner;
    graphics.back().indexCount += uint32_t(order.size());
}
