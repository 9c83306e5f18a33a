/*
 * Turns laid out letters into textured quads and keeps the page textures up to date. DrawLetters
 * adds shadow, outline and faces through LetterDrawer, which asks PageTexture for the texture of
 * each atlas page it meets. UploadLetters then finishes the atlas and sends the changed rectangle
 * of each page. Both sides share the list of textures, whose index is the page number.
 */
#include "engine/text/TextDrawing.h"

#include <algorithm>
#include <cmath>

#include "engine/text/GlyphAtlas.h"

namespace {
std::vector<std::shared_ptr<Texture>> textures;

const std::shared_ptr<Texture>& PageTexture(int page) {
    // Textures of another renderer are dropped together; the loop below makes new ones and marks
    // their pages as changed, so the letters come again from the atlas.
    if (!textures.empty() && !textures.front()->IsOfThisRenderer())
        textures.clear();
    while (int(textures.size()) <= page) {
        TextureOptions options;
        // The field reaches 8 texels to both sides of the edge, 16 in all.
        options.fieldRange = GlyphAtlas::Reach * 2;
        textures.push_back(Texture::Create(GlyphAtlas::PageSize, GlyphAtlas::PageSize,
                                           TextureFormat::field, options));
        // A new texture knows none of the letters that are already there.
        GlyphAtlas::Page& all = GlyphAtlas::Shared().Pages()[textures.size() - 1];
        all.left = all.bottom = 0;
        all.right = all.top = GlyphAtlas::PageSize;
    }
    return textures[size_t(page)];
}

// The field's value so far outside a letter's drawn edge, in canvas units.
float FieldValue(const GlyphQuad& glyph, float outside) {
    // At size 24, one unit outside is 2 of 48 texels; 2 / 16 taken from .5 leaves .375. From 7.68
    // texels on, the result stays at .02.
    float texels = outside / glyph.size * GlyphAtlas::LetterSize;
    return std::max(.5f - texels / (GlyphAtlas::Reach * 2), .02f);
}

struct LetterDrawer {
    UiDrawList& list;
    const TextLayout& text;
    const TextDrawOptions& options;
    Affine place;
    const std::shared_ptr<Material>& material;
    // Kept between calls of Draw, so the list begins a new part just where the page changes.
    int page = -1;
    size_t first = 0, last = text.Glyphs().size();

    // These letters once: as shadow, as outline or as faces, so that no letter covers its
    // neighbour.
    void Draw(const Color* single, Color usual, float alpha, float wider, float softness,
              Vec2 shift) {
        for (size_t i = first; i < last; ++i) {
            const GlyphQuad& glyph = text.Glyphs()[i];
            // The loop goes on after a hidden letter, because right-to-left text has its glyphs in
            // order of place and not of reading.
            if (glyph.character >= options.characters)
                continue;
            if (glyph.page != page) {
                page = glyph.page;
                list.Begin(PageTexture(page), material);
            }
            // Shadow and outline pass one colour for all letters; faces pass none, so the colour
            // of a tag comes before the usual one.
            Color color = single ? *single : glyph.hasColor ? glyph.color : usual;
            color.a *= alpha;
            TextStyle style;
            style.edge = style.outline = FieldValue(glyph, glyph.heavier + wider);
            if (softness > 0)
                style.softness = .5f - FieldValue(glyph, softness);

            const Rect &box = glyph.box, &uv = glyph.uv;
            float low = box.y + shift.y, high = low + box.height, left = box.x + shift.x;
            // For slanted letters lean.x shifts the lower corners and lean.y the upper ones.
            Vec2 corners[4] = {{left + glyph.lean.x, low},
                               {left + box.width + glyph.lean.x, low},
                               {left + box.width + glyph.lean.y, high},
                               {left + glyph.lean.y, high}};
            Vec2 places[4] = {
                uv.Min(), {uv.x + uv.width, uv.y}, uv.Max(), {uv.x, uv.y + uv.height}};
            UiVertex quad[4];
            for (int corner = 0; corner < 4; ++corner) {
                Vec3 at = place.x * corners[corner].x + place.y * corners[corner].y + place.origin;
                quad[corner] = {{at.x, at.y}, places[corner], color, ByteColor(0, 0, 0, 0), style};
            }
            list.Quad(quad);
        }
    }
};
}  // namespace

void DrawLetters(UiDrawList& list, const TextLayout& text, Color color, const TextPaint& paint,
                 const Affine& place, const TextDrawOptions& options) {
    if (text.Glyphs().empty() || color.a <= 0)
        return;
    static const auto plain = std::make_shared<Material>("Text");
    LetterDrawer drawer{list, text, options, place, options.material ? options.material : plain};
    // Rounding makes sense only without turning or skewing. A first base line at 100.3 moves the
    // whole text by -.3, so the lines keep their distances.
    if (options.atRest && place.x.y == 0 && place.y.x == 0) {
        float baseLine = place.origin.y + place.y.y * text.CursorAt(0).y;
        drawer.place.origin.y += std::round(baseLine) - baseLine;
    }
    // Where outlines of neighbours overlap they would darken a fading text to a grey box.
    float alpha = color.a, outside = paint.outlineWidth / 2 * alpha, outlineAlpha = alpha * alpha;
    // Half of the outline's width lies outside the letter. At an alpha of .5 a width of 4 reaches
    // out 1 instead of 2, and the outline's alpha is multiplied by .25.
    if (paint.shadowColor.a > 0)
        drawer.Draw(&paint.shadowColor, {}, alpha, outside, paint.shadowSoftness,
                    paint.shadowOffset);
    if (outside > 0)
        drawer.Draw(&paint.outlineColor, {}, outlineAlpha, outside, 0, {});
    if (!options.crowded) {
        // The text's alpha is passed separately, so letters coloured by tags fade along with the
        // rest.
        drawer.Draw(nullptr, color.WithAlpha(1), alpha, 0, 0, {});
        return;
    }
    constexpr float line = 0.4f;  // of the outline
    // Letter by letter, outline before face: each fine line covers the edge of the letter before
    // it.
    for (size_t i = 0; i < text.Glyphs().size(); ++i) {
        drawer.first = i;
        drawer.last = i + 1;
        drawer.Draw(&paint.outlineColor, {}, outlineAlpha, outside * line, 0, {});
        drawer.Draw(nullptr, color.WithAlpha(1), alpha, 0, 0, {});
    }
}

void UploadLetters() {
    if (textures.empty() || !textures.front()->Id())
        return;  // nobody will see them
    GlyphAtlas& atlas = GlyphAtlas::Shared();
    // Finish writes the texels and widens the changed rectangles, so it has to run before they are
    // read.
    atlas.Finish();
    std::vector<uint8_t> rows;
    for (size_t i = 0; i < textures.size(); ++i) {
        GlyphAtlas::Page& page = atlas.Pages()[i];
        if (!page.HasChanged())
            continue;
        // The rows are packed without gaps for the upload, while on the page they lie PageSize
        // texels apart.
        int width = page.right - page.left, height = page.top - page.bottom;
        rows.resize(size_t(width) * size_t(height));
        for (int y = 0; y < height; ++y)
            std::copy_n(
                &page.texels[size_t(page.bottom + y) * GlyphAtlas::PageSize + size_t(page.left)],
                width, &rows[size_t(y) * size_t(width)]);
        textures[i]->Update(page.left, page.bottom, width, height, rows.data());
        page.ForgetChanges();
    }
}
