/*
 * Reads one face of a font file with two libraries over the same bytes in memory: HarfBuzz finds
 * and shapes characters, FreeType takes out the outlines. Font::Open fills the Parts, Shape turns
 * text into glyph numbers, and Outline turns such a number into a GlyphOutline. That one owns a
 * copy of its curves, so it can be drawn on another thread, with that thread's own FreeType
 * library. Shape and Outline are const but reuse the buffer and the face in Parts, so calls on one
 * Font must not overlap.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <cstring>
#include <type_traits>

#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace {
using Library = std::shared_ptr<FT_LibraryRec_>;

Library OpenLibrary() {
    FT_Library library = nullptr;
    FT_Init_FreeType(&library);
    return {library, FT_Done_FreeType};
}

// All faces stand in one library, which goes with the last of them.
Library FaceLibrary() {
    static Library library = OpenLibrary();
    return library;
}
}  // namespace

// Copies of the arrays to which an FT_Outline only points, because the next glyph loaded into the
// face overwrites them.
struct GlyphOutline::Curves {
    std::vector<FT_Vector> points;
    // Which numbers these are depends on the version of FreeType.
    std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> tags;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::contours)>> ends;
    int flags = 0;
};

GlyphOutline::~GlyphOutline() = default;

void GlyphOutline::Draw(uint8_t* pixels, int width, int height, int x, int y) {
    FT_Outline outline{.n_contours = decltype(FT_Outline::n_contours)(curves->ends.size()),
                       .n_points = decltype(FT_Outline::n_points)(curves->points.size()),
                       .points = curves->points.data(),
                       .tags = curves->tags.data(),
                       .contours = curves->ends.data(),
                       .flags = curves->flags};
    // Coordinates are in 1/64 of a pixel. The shift changes the stored points themselves, so the
    // one after drawing has to undo it, and one outline can't be drawn by two threads at once.
    FT_Outline_Translate(&outline, -x * 64, -y * 64);
    FT_Bitmap bitmap{};
    bitmap.width = unsigned(width);
    bitmap.rows = unsigned(height);
    bitmap.pitch = -width;  // the lowest row first
    bitmap.buffer = pixels;
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    // The renderer writes only the spans that the shape covers, so the rest must be zero
    // beforehand.
    std::memset(pixels, 0, size_t(width) * size_t(height));
    thread_local Library library = OpenLibrary();  // it draws for one thread at a time
    FT_Outline_Get_Bitmap(library.get(), &outline, &bitmap);
    FT_Outline_Translate(&outline, x * 64, y * 64);
}

struct Font::Parts {
    hb_blob_t* file = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();
    Library library = FaceLibrary();
    FT_Face face = nullptr;
    float unit = 1;

    // The face reads the bytes of `file` and belongs to `library`, so it goes first; `library`
    // itself is released after this body. The HarfBuzz calls accept the null that an Open which
    // gave up early leaves behind.
    ~Parts() {
        if (face)
            FT_Done_Face(face);
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        hb_blob_destroy(file);
    }
};

Font::Font() : parts(std::make_unique<Parts>()) {
    static int fonts = 0;
    // Taken before the file is opened, so a failed Open leaves a gap in the numbers.
    id = fonts++;
}

Font::~Font() = default;

std::unique_ptr<Font> Font::Open(const std::string& file, const std::string& family) {
    std::unique_ptr<Font> font(new Font);
    Parts& parts = *font->parts;
    parts.file = hb_blob_create_from_file_or_fail(file.c_str());
    if (!parts.file)
        return nullptr;
    unsigned size = 0;
    auto data = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(parts.file, &size));
    // An index past the last face fails and ends the search. A file with a single face is taken
    // whatever its family is called.
    for (FT_Long index = 0;; ++index) {
        if (FT_New_Memory_Face(parts.library.get(), data, size, index, &parts.face)) {
            parts.face = nullptr;
            return nullptr;
        }
        if (parts.face->num_faces == 1 ||
            (parts.face->family_name && family == parts.face->family_name))
            break;
        FT_Done_Face(parts.face);
    }
    // The lower 16 bits are the place of the face in the file; FreeType keeps the named instance
    // of a variable font above them.
    hb_face_t* face = hb_face_create(parts.file, unsigned(parts.face->face_index & 0xFFFF));
    // HarfBuzz measures in font units unless told otherwise: at 1000 units to the letter size, an
    // advance of 500 becomes 0.5.
    parts.unit = 1.f / float(hb_face_get_upem(face));
    parts.shaper = hb_font_create(face);
    hb_face_destroy(face);
    return font;
}

bool Font::Has(char32_t character) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(parts->shaper, character, &glyph);
}

void Font::Shape(std::string_view text, size_t begin, size_t end, std::vector<ShapedGlyph>& glyphs,
                 bool rightToLeft) const {
    hb_buffer_t* buffer = parts->buffer;
    hb_buffer_clear_contents(buffer);
    // Gets the whole text and a range in it, so that neighbours outside the range can affect the
    // joining and clusters count bytes from the start of the text, not from `begin`.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(begin), int(end - begin));
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // Fills in only what is still unset, so the direction above stays.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(parts->shaper, buffer, nullptr, 0);
    // HarfBuzz puts out such runs from left to right as seen; this restores the reading order.
    if (rightToLeft)
        hb_buffer_reverse(buffer);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    float unit = parts->unit;
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) * unit,
                          Vec2{float(places[i].x_offset), float(places[i].y_offset)} * unit});
}

std::unique_ptr<GlyphOutline> Font::Outline(uint32_t glyph, int letterSize) const {
    FT_Face face = parts->face;
    if (face->size->metrics.y_ppem != letterSize)
        FT_Set_Pixel_Sizes(face, 0, FT_UInt(letterSize));
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || !face->glyph->outline.n_points)
        return nullptr;
    const FT_Outline& source = face->glyph->outline;
    auto outline = std::make_unique<GlyphOutline>();
    outline->curves = std::make_unique<GlyphOutline::Curves>();
    outline->curves->points.assign(source.points, source.points + source.n_points);
    outline->curves->tags.assign(source.tags, source.tags + source.n_points);
    outline->curves->ends.assign(source.contours, source.contours + source.n_contours);
    outline->curves->flags = source.flags;
    FT_BBox box;
    FT_Outline_Get_CBox(&source, &box);
    // Rounds outwards to whole pixels, below zero too: -10 gives -1, and an upper bound of 70
    // gives (70 + 63) >> 6 = 2.
    outline->left = int(box.xMin >> 6);
    outline->bottom = int(box.yMin >> 6);
    outline->right = int((box.xMax + 63) >> 6);
    outline->top = int((box.yMax + 63) >> 6);
    return outline;
}
