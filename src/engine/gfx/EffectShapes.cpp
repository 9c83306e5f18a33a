/*
 * Paints the texture that holds the effect shapes, one cell each, with two bytes per texel: the
 * whole form and its inner core. Draw runs the formulas of Shape for most cells on threads of
 * their own and lets FreeType supply the digits. An enumerator's number decides its cell, and
 * Place uses the same rule to turn a uv inside a shape into one in the texture, so painting and
 * lookup have to agree.
 */
#include "engine/gfx/EffectShapes.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <thread>

#include "engine/base/Log.h"

namespace {

// Shape may return more than 1 in either part; Byte clamps it on writing.
struct Texel {
    float form = 0, core = 0;
};

// 1 at zero and about .37 where x equals the width, alike on both sides.
float Bell(float x, float width) { return std::exp(-x * x / (width * width)); }

// Broad, crooked wedges that run out from where the ground broke.
float Crack(float u, float v) {
    // For each: where it runs, how far, and how it begins to bend.
    static const float wedges[8][3] = {{8, .97f, 0},     {47, .80f, .4f},  {98, .93f, .15f},
                                       {140, .74f, .6f}, {187, .96f, .3f}, {231, .84f, 0},
                                       {272, .95f, .5f}, {318, .82f, .2f}};
    constexpr float widest = .30f, bend = .085f, between = .34f, soft = .02f;
    float form = 0;
    for (const auto& [degrees, length, start] : wedges) {
        float c = std::cos(degrees * DegreesToRadians), s = std::sin(degrees * DegreesToRadians);
        // (u, v) seen from the wedge: how far out along it, and how far to the side.
        float along = u * c + v * s, across = v * c - u * s;
        if (along < 0 || along > length)
            continue;
        // A zigzag between -1 and 1 that repeats every .34: with start 0 it is 1 at the centre and
        // -1 at .17.
        float turn = std::abs(std::fmod(along / between + start, 1.f) * 2 - 1) * 2 - 1;
        float width = widest * std::pow(1 - along / length, .8f);
        // The bend grows from nothing over the first quarter, so that all wedges meet in the
        // centre.
        float crooked = across - turn * bend * SmoothStep(0, .25f, along);
        // Edges given from high to low make SmoothStep fall instead of rise, here and in the
        // shapes below. The maximum merges wedges without brightening where they overlap.
        form = std::max(form, SmoothStep(width / 2 + soft, width / 2 - soft, std::abs(crooked)));
    }
    return form;
}

// u and v run from -1 to 1, v upwards; radius and angle are those of (u, v).
Texel Shape(EffectShape shape, float u, float v) {
    float radius = std::hypot(u, v), angle = std::atan2(v, u);
    switch (shape) {
        case EffectShape::dot: {
            float inside = Clamp01(1 - radius);
            return {inside * inside, SmoothStep(.42f, .12f, radius)};
        }
        case EffectShape::spark: {
            // Distance from the nearer axis and distance along it, which draws all four points
            // with one formula. The width shrinks to nothing at the tips.
            float thin = std::min(std::abs(u), std::abs(v)),
                  far = std::max(std::abs(u), std::abs(v));
            float width = .14f * std::pow(1 - Clamp01(far), 1.3f), inside = Clamp01(1 - radius);
            float form = SmoothStep(width + .03f, width * .4f, thin) * (1 - far) * 1.6f +
                         .35f * inside * inside;
            return {form, SmoothStep(.5f, 0, radius) * form};
        }
        case EffectShape::ring: {
            // A faint fill that grows towards the band at .8 and stops there, where the bell is at
            // its peak.
            float fill = radius < .8f ? .28f * SmoothStep(.2f, .8f, radius) : 0;
            return {(Bell(radius - .80f, .09f) + fill) * SmoothStep(1, .93f, radius),
                    Bell(radius - .82f, .04f)};
        }
        case EffectShape::slash: {
            float along = (u + 1) / 2, across = (v + 1) / 2;
            // The power moves the widest place from the middle to about .63 along, nearer the
            // head. The added .01 keeps the division below from dividing by zero.
            float width = .96f * std::pow(std::sin(Pi * std::pow(along, 1.5f)), .8f) + .01f;
            // 0 at the inner edge and 1 at the upper border of the cell, where the shape is
            // brightest.
            float t = Clamp01((across - (1 - width)) / width);
            float form = std::pow(t, 1.5f) * SmoothStep(1, .95f, across) *
                         SmoothStep(0, .12f, along) * SmoothStep(1, .97f, along);
            return {form, SmoothStep(.70f, .93f, t) * form};
        }
        case EffectShape::flame: {
            float width = .52f * std::sqrt(Clamp01((1 - v) / 2)) * (1 + .12f * std::sin(v * 7));
            // A rounded foot below -.35 and a rippling, narrowing body above it; `out` is 1 near
            // the edge in both.
            float out = v < -.35f ? std::hypot(u, (v + .35f) * .85f) / .55f
                                  : std::abs(u) / std::max(.02f, width * .92f);
            return {SmoothStep(1, .62f, out) * SmoothStep(1, .75f, v),
                    SmoothStep(.62f, .3f, out + .35f * (v + .35f))};
        }
        case EffectShape::smoke: {
            static const float puffs[6][3] = {{0, -.08f, .52f},    {-.42f, -.18f, .36f},
                                              {.42f, -.14f, .38f}, {-.18f, .30f, .40f},
                                              {.24f, .26f, .36f},  {.05f, -.36f, .40f}};
            // Six circles joined by taking the smallest distance, each measured in its own radius.
            // 9 is more than any texel can reach.
            float out = 9;
            for (auto& puff : puffs)
                out = std::min(out, std::hypot(u - puff[0], v - puff[1]) / puff[2]);
            float form = SmoothStep(1, .90f, out);
            // The core grows up and to the left, as if lit from there.
            return {form, form * SmoothStep(.1f, .75f, v * .5f - u * .3f + .35f) * .8f};
        }
        case EffectShape::star: {
            float fifth = 2 * Pi / 5;
            // Folds the angle to within 36 degrees of the nearest of five directions, the first
            // straight up. 20 * Pi is 50 whole fifths: it changes nothing but keeps fmod's input
            // positive.
            float turned = std::fmod(angle - Pi / 2 + 20 * Pi + fifth / 2, fifth) - fifth / 2;
            // The distance measured along that direction, which is equal all along a straight
            // side.
            float out = radius * std::cos(turned);
            return {SmoothStep(.42f, .36f, out) * SmoothStep(1, .9f, radius),
                    SmoothStep(.33f, .2f, out)};
        }
        case EffectShape::streak: {
            float width = .8f * std::pow((u + 1) / 2, .7f);
            if (u > .35f) {
                // Rounds off the front: head is 0 at u = .35 and 1 at .97. Beyond that the maximum
                // keeps the root from going negative.
                float head = (u - .35f) / .62f;
                width *= std::sqrt(std::max(0.f, 1 - head * head));
            }
            // Below this width the two edges would nearly coincide, so nothing is drawn.
            float form = width > .01f ? SmoothStep(width, width * .15f, std::abs(v)) *
                                            SmoothStep(-1, .7f, u) * SmoothStep(.97f, .80f, u)
                                      : 0;
            return {form, SmoothStep(width * .5f, 0, std::abs(v)) * SmoothStep(0, .9f, u)};
        }
        case EffectShape::rune: {
            float form = Bell(radius - .90f, .035f) + .8f * Bell(radius - .66f, .02f) +
                         (radius < .9f ? .12f : 0);
            // Six sides at .33 from the centre make two crossed triangles. Their half length is
            // .33 * 1.73, about .57, and their corners lie at .66, on the inner circle.
            for (int side = 0; side < 6; side++) {
                float turn = side * Pi / 3;
                if (std::abs(v * std::cos(turn) - u * std::sin(turn)) < .58f)
                    form += .8f * Bell(u * std::cos(turn) + v * std::sin(turn) - .33f, .018f);
            }
            // 24 short marks between the circles, as the sine comes close to 1 or -1 twice in each
            // of 12 waves.
            if (radius > .70f && radius < .84f)
                form += .7f * SmoothStep(.93f, .98f, std::abs(std::sin(angle * 12)));
            return {std::min(form, 1.f) * SmoothStep(1, .96f, radius), Bell(radius - .90f, .02f)};
        }
        case EffectShape::leaf: {
            // The middle line curves with the square of v, and form and vein both follow it.
            float width = .42f * std::sin(Clamp01((v + 1) / 2) * Pi), bent = u + .12f * v * v;
            float form = SmoothStep(width, width * .8f, std::abs(bent));
            return {form, Bell(bent, .04f) * .6f * form};
        }
        case EffectShape::beam: {
            // Strongest at the foot and fading upwards; v = -1 is the low end.
            float form = std::pow(Clamp01(1 - std::abs(u)), 1.2f) *
                         std::pow(Clamp01((1 - v) / 2), .9f) * SmoothStep(-1, -.92f, v);
            return {form, SmoothStep(.4f, 0, std::abs(u)) * form};
        }
        case EffectShape::crack:
            return {Crack(u, v), 0};
        case EffectShape::solid:
            return {1, 0};
        case EffectShape::shard: {
            float form = SmoothStep(1, .93f, std::abs(u) / .45f + std::abs(v) / .95f);
            // Only the left half has a core, which makes the two halves look like facets.
            return {form, u < 0 ? .5f * form : 0};
        }
        case EffectShape::plus: {
            // The maximum makes one bar, the minimum joins the upright and the level one.
            float out = std::min(std::max(std::abs(u) / .24f, std::abs(v) / .78f),
                                 std::max(std::abs(u) / .78f, std::abs(v) / .24f));
            return {SmoothStep(1.05f, .92f, out), SmoothStep(.75f, .5f, out)};
        }
        case EffectShape::bolt: {
            // A zigzag of .28 to either side; adding 10 keeps fmod's input positive for negative
            // v.
            float zigzag = .28f * (std::abs(std::fmod(v * 2.2f + 10, 2.f) - 1) * 2 - 1);
            float form = Bell(u - zigzag, .10f) + .35f * Bell(u - zigzag, .3f);
            return {std::min(1.f, form) * SmoothStep(1, .85f, std::abs(v)), Bell(u - zigzag, .05f)};
        }
        case EffectShape::orb:
            return {SmoothStep(.98f, .78f, radius),
                    SmoothStep(.80f, .25f, std::hypot(u + .12f, v - .12f))};
        case EffectShape::rays: {
            float ray = SmoothStep(-.25f, .6f, std::sin(angle * 12));
            // The 12 rays peak where this sine is 1 or -1 in turn, so long ones reaching 1
            // alternate with short ones reaching .7.
            float reach = .85f + .15f * std::sin(angle * 6 + Pi / 4);
            return {ray * std::pow(Clamp01(1 - radius / reach), .8f), SmoothStep(.5f, 0, radius)};
        }
        // Digits have no formula; DrawDigits paints their cells.
        default:
            return {};
    }
}

// Clamps first, because casting a float outside the byte's range is undefined.
uint8_t Byte(float v) { return uint8_t(Clamp01(v) * 255); }

// Writes nothing outside the shape's own cell, which is why Draw can run many of these at once
// without a lock.
void DrawShape(EffectShape shape, uint8_t* texels) {
    using namespace EffectShapes;
    int left = int(shape) % columns * cell, low = int(shape) / columns * cell;
    for (int y = 0; y < cell; y++) {
        for (int x = 0; x < cell; x++) {
            // Samples the middle of each texel. Row 0 is v near -1, so the low rows hold the
            // bottom of the shape.
            float u = (x + .5f) / cell * 2 - 1, v = (y + .5f) / cell * 2 - 1;
            Texel texel = Shape(shape, u, v);
            // Nothing may touch the neighbours when drawn small.
            if (shape != EffectShape::solid && shape != EffectShape::beam)
                texel.form *= SmoothStep(1, .96f, std::max(std::abs(u), std::abs(v)));
            uint8_t* out = texels + (size_t(low + y) * width + left + x) * 2;
            out[0] = Byte(texel.form);
            out[1] = Byte(texel.core);
        }
    }
}

// The form of a digit is the letter with a rim around it, its core the letter alone.
void DrawDigits(uint8_t* texels) {
    using namespace EffectShapes;
    constexpr const char* fontFile = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
    constexpr int rim = 9;
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Init_FreeType(&library);
    if (FT_New_Face(library, fontFile, 1, &face)) {
        // The digits' cells stay zero, and the other shapes are not affected.
        Log::Error(std::string("Font ") + fontFile + " is missing; numbers over units stay away.");
        FT_Done_FreeType(library);
        return;
    }
    FT_Set_Pixel_Sizes(face, 0, 106);
    int shape = int(EffectShape::digit0);
    // The order has to match the enumerators from digit0 to digitK, since `shape` simply counts
    // along.
    for (const char* sign = "0123456789+!-K"; *sign; sign++, shape++) {
        FT_Load_Char(face, FT_ULong(*sign), FT_LOAD_NO_BITMAP);
        // Five pixels in FreeType's units of 1/64. It works on the outline, so it must come before
        // rendering, and bitmaps are refused on loading for the same reason.
        FT_Outline_Embolden(&face->glyph->outline, 5 * 64);
        FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        int left = (cell - int(bitmap.width)) / 2, top = cell - 24 - face->glyph->bitmap_top;
        auto letter = [&](int x, int y) -> int {
            x -= left;
            y -= top;
            bool inside = x >= 0 && y >= 0 && x < int(bitmap.width) && y < int(bitmap.rows);
            return inside ? bitmap.buffer[y * bitmap.pitch + x] : 0;
        };
        for (int y = 0; y < cell; y++) {
            for (int x = 0; x < cell; x++) {
                int form = 0;
                for (int dy = -rim; dy <= rim; dy += 3)
                    for (int dx = -rim; dx <= rim; dx += 3)
                        if (dx * dx + dy * dy <= rim * (rim + 1))
                            form = std::max(form, letter(x + dx, y + dy));
                // FreeType's rows run downwards and the texture's upwards, so y = 0 goes to the
                // cell's last row.
                int row = shape / columns * cell + cell - 1 - y;
                uint8_t* out = texels + (size_t(row) * width + shape % columns * cell + x) * 2;
                out[0] = uint8_t(form);
                out[1] = uint8_t(letter(x, y));
            }
        }
    }
    FT_Done_Face(face);
    FT_Done_FreeType(library);
}

}  // namespace

Vec2 EffectShapes::Place(EffectShape shape, Vec2 inside) {
    // Half a texel inside the cell on every side.
    auto kept = [](float v) { return .004f + v * .992f; };
    // 0 becomes .004 and 1 becomes .996 of the cell. The whole-number division gives the row and
    // must stay one.
    return {(int(shape) % columns + kept(inside.x)) / columns,
            (int(shape) / columns + kept(inside.y)) / rows};
}

std::vector<uint8_t> EffectShapes::Draw() {
    // Starts at zero, so cells nobody paints stay empty. The threads hold a bare pointer into it,
    // so it must not be resized while they run.
    std::vector<uint8_t> texels(size_t(width) * height * 2);
    // All at once: the game's first picture waits for them.
    std::vector<std::jthread> painters;
    // The digits follow bolt in the enumeration, so orb and rays, which come after them, are drawn
    // on their own below. A shape added at the end needs a call there too.
    for (int shape = 0; shape <= int(EffectShape::bolt); shape++)
        painters.emplace_back(DrawShape, EffectShape(shape), texels.data());
    DrawShape(EffectShape::orb, texels.data());
    DrawShape(EffectShape::rays, texels.data());
    DrawDigits(texels.data());
    // Destroying a jthread joins it, so all cells are finished before the texels are returned.
    painters.clear();
    return texels;
}
