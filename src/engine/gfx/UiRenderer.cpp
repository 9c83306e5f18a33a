/*
 * Turns a draw list into few draw calls. Draw passes each graphic to Add, which copies its
 * corners, cuts them at the clip, finds a batch through BatchFor and writes the material's simple
 * effects into the corners. A graphic may join an older batch only if it overlaps nothing in the
 * batches after it, so the picture looks as if drawn in list order. When all are sorted in, Draw
 * joins the batches' indices, uploads everything once and makes one call per batch. The members
 * corners and order are working space for one graphic at a time and are overwritten by the next.
 */
#include "engine/gfx/UiRenderer.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

const PropertyName flashColor("_FlashColor"), flashAmount("_FlashAmount"),
    flashLimit("_FlashLimit"),  // lets the picture show through the strongest flash
    gray("_GrayAmount"), blurX("_BlurX"), blurY("_BlurY"), alphaAmount("_AlphaAmount"),
    multiplyColor("_MultiplyColor"), multiplyAmount("_MultiplyColorAmount"),
    shineLocation("_ShineLocation"), shineColor("_ShineColor"), shineRotate("_ShineRotate"),
    shineWidth("_ShineWidth"), shineGlow("_ShineGlow"), minX("_MinXUV"), maxX("_MaxXUV"),
    minY("_MinYUV"), maxY("_MaxYUV"), stripes("_HologramStripeColor"), hologram("_HologramBlend"),
    unscaledTime("_UNSCALED_TIME");

// Puts a material's effects into the corners: what multiplies the picture, what is added, and how
// grey it becomes. So graphics of one texture stay one draw whatever their effects.
class CornerEffects {
public:
    explicit CornerEffects(const Material& material)
        : adds(material.Shader() == "UI/ColorAdd"), changes(adds) {
        // A material without this property leaves the other effects unread as well.
        if (!material.HasProperty(gray))
            return;
        grey = Clamp01(material.GetFloat(gray));
        flash = Clamp01(material.GetFloat(flashAmount));
        if (material.Has(flashLimit))
            flash = std::min(flash, material.GetFloat(flashLimit));
        flashing = material.GetColor(flashColor);
        float multiplied = Clamp01(material.GetFloat(multiplyAmount));
        factor = Lerp(Color{}, material.GetColor(multiplyColor), multiplied);
        factor.a = Clamp01(material.GetFloat(alphaAmount));
        changes |= grey > 0 || flash > 0 || multiplied > 0 || factor.a < 1;
    }

    // Splits the effects into a factor and a summand. With a white tint and factor, no grey and a
    // flash of .25 in pure red, color becomes .75 in each channel and add becomes (.25, 0, 0).
    void Apply(UiVertex& corner) const {
        if (!changes)
            return;
        Color own{corner.color.r / 255.f, corner.color.g / 255.f, corner.color.b / 255.f,
                  corner.color.a / 255.f};
        // The alpha of add carries the amount of grey, not an opacity.
        Color added{0, 0, 0, grey};
        if (adds) {
            added = own.WithAlpha(grey);
            // Here the tint is added instead of multiplied, so the factor starts from white and
            // keeps only the tint's alpha.
            own = Color{1, 1, 1, own.a};
        }
        // The tint turns grey with the picture.
        float light = own.r * .3f + own.g * .59f + own.b * .11f;
        own = Lerp(own, {light, light, light, own.a}, grey) * factor;
        corner.color = Color{own.r * (1 - flash), own.g * (1 - flash), own.b * (1 - flash), own.a};
        corner.add = Color{added.r + flashing.r * flash, added.g + flashing.g * flash,
                           added.b + flashing.b * flash, added.a};
    }

private:
    // The order matters: members are set up as declared, and the initialiser of changes reads
    // adds.
    bool adds, changes;
    float grey = 0, flash = 0;
    Color flashing, factor;
};

ByteColor Between(ByteColor a, ByteColor b, float t) {
    auto mix = [t](uint8_t from, uint8_t to) {
        // Floats allow for falling values, and .5 rounds: from 10 to 20 at .25 gives 13.
        return uint8_t(float(from) + (float(to) - float(from)) * t + .5f);
    };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

UiVertex Between(const UiVertex& a, const UiVertex& b, float t) {
    // The style is taken from one end without blending, so a cut is exact only where a triangle's
    // corners share one style.
    return {Lerp(a.position, b.position, t), Lerp(a.uv, b.uv, t), Between(a.color, b.color, t),
            Between(a.add, b.add, t), a.style};
}

}  // namespace

UiRenderer::UiRenderer(const std::string& folder, unsigned shapes) : shapes(shapes) {
    Device& device = Device::Get();
    // Each way gets two programs, plain then masked, and Draw picks by way * 2 + masked. The list
    // must therefore follow the values of Way: the third entry, blur, fills places 4 and 5.
    for (const char* way : {"", "#define LETTERS\n", "#define BLUR\n", "#define SHINE\n",
                            "#define HOLOGRAM\n", "#define PARTICLE\n"})
        for (const char* masked : {"", "#define MASKED\n"})
            programs.emplace_back(folder, "ui.glsl", std::vector{"picture"},
                                  std::string(way) + masked);
    // Count, type and byte offset of each member of UiVertex, in its order; a change to that
    // struct has to be repeated here.
    constexpr VertexField fields[] = {{2, VertexValue::number, 0},
                                      {2, VertexValue::number, 8},
                                      {4, VertexValue::unsignedByte, 16},
                                      {4, VertexValue::unsignedByte, 20},
                                      {4, VertexValue::unsignedByte, 24}};
    geometry = device.CreateGeometry(fields, sizeof(UiVertex));
    // One white texel lets graphics without a texture use the same programs: white times the
    // corner's colour is that colour.
    white = device.CreateTexture(1, 1, PixelFormat::color, false, false, false);
    const uint8_t texel[] = {255, 255, 255, 255};
    device.UpdateTexture(white, PixelFormat::color, 0, 0, 1, 1, texel);
}

UiRenderer::Way UiRenderer::WayOf(const Material& material) {
    const std::string& shader = material.Shader();
    if (shader == "Text")
        return Way::letters;
    if (shader == "UI/Particle")
        return Way::particle;
    // At 0, at 1 or beyond, the shine is off and the graphic falls through to the tests below,
    // where it can share a batch with ordinary pictures. The same goes for a hologram with a blend
    // of 0.
    if ((shader == "UI/Shine" || shader == "UI/ColorAdd") && material.GetFloat(shineLocation) > 0 &&
        material.GetFloat(shineLocation) < 1)
        return Way::shine;
    if (shader == "UI/Hologram" && material.GetFloat(hologram) > 0)
        return Way::hologram;
    return material.GetFloat(blurX) != 0 || material.GetFloat(blurY) != 0 ? Way::blur
                                                                          : Way::picture;
}

UiRenderer::Settings UiRenderer::SettingsFor(const UiDrawList& list,
                                             const UiDrawList::Graphic& graphic, Way way,
                                             Vec2 size) const {
    const Material& material = *graphic.material;
    Settings settings{};
    // Scales pixels to the width of 2 that clip space has: on a target 800 wide, x = 800 times 2 /
    // 800 is 2.
    settings.screen = {2 / size.x, 2 / size.y, 0, 0};
    const Rect& uv = graphic.spriteUv;
    settings.sprite = {uv.x, uv.y, uv.Max().x, uv.Max().y};
    if (way == Way::letters) {
        settings.special.x = graphic.texture ? graphic.texture->Options().fieldRange : 1;
    } else if (way == Way::blur) {
        constexpr float reach = .05f;  // of the sprite at an amount of 1
        // Scaled by the sprite's share of the page, so the same amount blurs alike on any page: an
        // amount of 1 on a sprite .2 wide reaches .01 of the texture.
        settings.special = {material.GetFloat(blurX) * reach * uv.width,
                            material.GetFloat(blurY) * reach * uv.height, 0, 0};
    } else if (way == Way::shine) {
        settings.sprite = {material.GetFloat(minX), material.GetFloat(minY),
                           material.GetFloat(maxX), material.GetFloat(maxY)};
        settings.special = {material.GetFloat(shineLocation),
                            material.GetFloat(shineRotate) * DegreesToRadians,
                            material.GetFloat(shineWidth), material.GetFloat(shineGlow)};
        settings.specialColor = material.GetVector(shineColor);
    } else if (way == Way::hologram) {
        settings.special.x = material.GetFloat(hologram);
        settings.special.y = Material::Globals().GetFloat(unscaledTime);
        settings.specialColor = material.GetVector(stripes);
    }
    const std::vector<UiMask>& masks = list.Masks(graphic.masks);
    for (size_t i = 0; i < masks.size(); i++) {
        const UiMask& mask = masks[i];
        Vec2 middle = mask.rect.Center(), half = mask.rect.Size() / 2;
        // Keeps the corners from overlapping: a mask of 100 by 40 with radius 50 gets 20, which
        // makes a pill.
        float radius = std::min(mask.radius, std::min(half.x, half.y));
        // A mask of no size still hides: the shader takes zero for the end of the list.
        settings.maskRect[i] = {middle.x, middle.y, std::max(half.x, .001f), half.y};
        settings.maskShape[i] = {radius, mask.fadeX, mask.fadeY, mask.inverse ? 1.f : 0.f};
    }
    return settings;
}

// Compares the coarse grid first, one bit per column in each row, and only on a shared cell goes
// through the exact rectangles. Rectangles that merely share an edge don't count as touching.
bool UiRenderer::Batch::Touches(const Area& area) const {
    bool near = false;
    for (size_t row = 0; row < cells.size() && !near; row++)
        near = area.cells[row] & cells[row];
    return near && std::any_of(areas.begin(), areas.end(), [&](const Area& other) {
               return area.low.x < other.high.x && other.low.x < area.high.x &&
                      area.low.y < other.high.y && other.low.y < area.high.y;
           });
}

UiRenderer::Batch& UiRenderer::BatchFor(const UiDrawList& list, const UiDrawList::Graphic& graphic,
                                        Vec2 size, const Area& area) {
    Way way = WayOf(*graphic.material);
    const Texture* texture = graphic.texture.get();
    // These ways read the material's values from the batch's settings, so only graphics of the
    // same material can share one. For the others the effects sit in the corners and the material
    // doesn't matter.
    const Material* own = way == Way::blur || way == Way::shine || way == Way::hologram
                              ? graphic.material.get()
                              : nullptr;
    constexpr size_t farthest = 24;
    // Bounds the search: with 30 batches only 29 down to 6 are looked at.
    size_t last = batchCount > farthest ? batchCount - farthest : 0;
    for (size_t i = batchCount; i-- > last;) {
        Batch& batch = batches[i];
        // Tested before the overlap, because joining a batch that the graphic touches is harmless:
        // its triangles are appended and so drawn on top. Masks are compared by number, so equal
        // masks pushed twice don't share.
        if (batch.texture == texture && batch.way == way && batch.masks == graphic.masks &&
            batch.material == own)
            return batch;
        // Going further back would put the graphic underneath something it has to cover.
        if (batch.Touches(area))
            break;
    }
    // Batches left from earlier frames are used again with their memory, so everything in them has
    // to be set or emptied here.
    if (batchCount == batches.size())
        batches.emplace_back();
    Batch& batch = batches[batchCount++];
    batch.texture = texture;
    batch.way = way;
    batch.masks = graphic.masks;
    batch.material = own;
    batch.settings = SettingsFor(list, graphic, way, size);
    batch.cells = {};
    batch.areas.clear();
    batch.indices.clear();
    return batch;
}

// Cuts the triangles of `corners` and `order` at a rectangle, one side after the other.
void UiRenderer::Cut(const Rect& clip) {
    std::vector<UiVertex> cut, polygon, next;
    std::vector<uint32_t> cutOrder;
    Vec2 low = clip.Min(), high = clip.Max();
    for (size_t i = 0; i + 2 < order.size(); i += 3) {
        polygon = {corners[order[i]], corners[order[i + 1]], corners[order[i + 2]]};
        for (int side = 0; side < 4 && !polygon.empty(); side++) {
            auto inside = [&](const UiVertex& v) {
                // Distance from the side, positive within the rectangle.
                return side == 0   ? v.position.x - low.x
                       : side == 1 ? high.x - v.position.x
                       : side == 2 ? v.position.y - low.y
                                   : high.y - v.position.y;
            };
            next.clear();
            for (size_t k = 0; k < polygon.size(); k++) {
                const UiVertex &a = polygon[k], &b = polygon[(k + 1) % polygon.size()];
                float fromA = inside(a), fromB = inside(b);
                if (fromA >= 0)
                    next.push_back(a);
                if ((fromA >= 0) != (fromB >= 0))
                    next.push_back(Between(a, b, fromA / (fromA - fromB)));
            }
            polygon.swap(next);
        }
        auto first = uint32_t(cut.size());
        cut.insert(cut.end(), polygon.begin(), polygon.end());
        // What is left is convex, so a fan from its first corner fills it: five corners give 0 1
        // 2, 0 2 3 and 0 3 4. An empty polygon adds nothing.
        for (uint32_t k = 2; k < polygon.size(); k++)
            cutOrder.insert(cutOrder.end(), {first, first + k - 1, first + k});
    }
    corners.swap(cut);
    order.swap(cutOrder);
}

void UiRenderer::Add(const UiDrawList& list, const UiDrawList::Graphic& graphic, Vec2 size) {
    if (!graphic.indexCount)
        return;
    // A graphic's corners follow each other, so its lowest and highest index bound them.
    const uint32_t* from = &list.Indices()[graphic.firstIndex];
    auto [lowest, highest] = std::minmax_element(from, from + graphic.indexCount);
    uint32_t first = *lowest;
    corners.assign(&list.Vertices()[first], &list.Vertices()[*highest] + 1);
    order.resize(graphic.indexCount);
    // Indices now count from the copied corners: 10 to 13 become 0 to 3.
    std::transform(from, from + graphic.indexCount, order.begin(),
                   [&](uint32_t index) { return index - first; });

    auto bounds = [&] {
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (const UiVertex& corner : corners) {
            low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
            high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
        }
        return std::pair(low, high);
    };
    auto [low, high] = bounds();
    Rect clip = list.Clip(graphic.clip);
    // Whatever lies wholly outside the clip or the target is dropped before any cutting.
    Vec2 clipLow{std::max(clip.x, 0.f), std::max(clip.y, 0.f)};
    Vec2 clipHigh{std::min(clip.Max().x, size.x), std::min(clip.Max().y, size.y)};
    if (low.x >= clipHigh.x || low.y >= clipHigh.y || high.x <= clipLow.x || high.y <= clipLow.y)
        return;
    // Cutting the triangles themselves means the clip is no property of the batch, so graphics
    // under different clips can share a draw. Past the target's edge nothing needs cutting, as the
    // graphics card does that.
    if (low.x < clip.x || low.y < clip.y || high.x > clip.Max().x || high.y > clip.Max().y) {
        Cut(clip);
        if (corners.empty())
            return;
        // The smaller bounds leave fewer overlaps for BatchFor to find.
        std::tie(low, high) = bounds();
    }

    Area area{low, high, {}};
    auto cellAt = [](float place, float whole, size_t cells) {
        // Places outside the target count as its outermost cells, which also keeps a negative
        // number out of the cast.
        return size_t(Clamp(place / whole * float(cells), 0, float(cells) - 1));
    };
    size_t left = cellAt(low.x, size.x, 64), right = cellAt(high.x, size.x, 64);
    // Sets the bits from left to right inclusive: 2 to 4 gives 7 << 2 = 28. Shifting down from all
    // ones also covers the full 64 columns, where 1 << 64 would be undefined.
    uint64_t columns = (~uint64_t(0) >> (63 - (right - left))) << left;
    size_t rows = area.cells.size(), top = cellAt(high.y, size.y, rows);
    for (size_t row = cellAt(low.y, size.y, rows); row <= top; row++)
        area.cells[row] = columns;

    Batch& batch = BatchFor(list, graphic, size, area);
    // Entered only after the search, for the graphics that follow to be tested against.
    for (size_t row = 0; row < rows; row++)
        batch.cells[row] |= area.cells[row];
    batch.areas.push_back(area);

    // Letters and particles keep their corners as the list gave them; a letter's add already holds
    // its outline.
    if (batch.way != Way::letters && batch.way != Way::particle) {
        CornerEffects effects(*graphic.material);
        for (UiVertex& corner : corners)
            effects.Apply(corner);
    }
    // All batches share one vertex array in list order; only the indices are kept per batch.
    auto start = uint32_t(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    size_t end = batch.indices.size();
    batch.indices.resize(end + order.size());
    std::transform(order.begin(), order.end(), batch.indices.begin() + end,
                   [start](uint32_t index) { return start + index; });
}

void UiRenderer::Draw(const UiDrawList& list, const Target& target) {
    Vec2 size{float(target.width), float(target.height)};
    batchCount = 0;
    vertices.clear();
    indices.clear();
    for (const UiDrawList::Graphic& graphic : list.Graphics())
        Add(list, graphic, size);
    // Batches are joined in the order they were opened, which is the order from back to front.
    for (size_t i = 0; i < batchCount; i++)
        indices.insert(indices.end(), batches[i].indices.begin(), batches[i].indices.end());
    if (indices.empty())
        return;

    Device& device = Device::Get();
    device.UseTarget(target);
    device.SetVertices(geometry, vertices.data(), vertices.size() * sizeof(UiVertex), true);
    device.SetIndices(geometry, indices, true);
    int first = 0;
    for (size_t i = 0; i < batchCount; i++) {
        const Batch& batch = batches[i];
        unsigned texture = batch.texture ? batch.texture->Id() : 0;
        // Also reached when a texture exists but has no id.
        if (!texture)
            texture = batch.way == Way::particle ? shapes : white;
        device.SetBlock(1, &batch.settings, sizeof batch.settings);
        // Mask set 0 is the empty one, so a number above 0 means a mask was pushed. Way 2 with
        // masks takes program 5.
        device.Draw({.program = programs[size_t(batch.way) * 2 + (batch.masks > 0)].Id(),
                     .geometry = geometry,
                     .blend = Blend::premultiplied,
                     .first = first,
                     .count = int(batch.indices.size()),
                     .textures = {texture}});
        // Must advance in the same order in which the indices were joined above.
        first += int(batch.indices.size());
    }
}
