#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/text/Font.h"

// The distance fields of all glyphs that were ever asked for, on large pages.
//
// Asking reserves a glyph's place at once, so texts can be laid out; Finish() draws what is new,
// on several threads, before the pages are next looked at.
class GlyphAtlas {
public:
    static constexpr int PageSize = 2048;
    static constexpr int LetterSize = 48;  // texels a letter
    static constexpr int Reach = 8;        // texels from a letter's edge to where its field ends
    static constexpr int Finer = 3;        // times as many texels for the letters of a large clock

    struct Glyph {
        int page = 0;
        int x = 0, y = 0, width = 0, height = 0;  // texels on the page; none for blank glyphs
        int left = 0, bottom = 0;                 // texels from the pen's place to the lower corner
    };

    struct Page {
        std::vector<uint8_t> texels;  // rows from the lowest up

        // What has changed since the owner of a texture last set this back to nothing.
        int left = PageSize, bottom = PageSize, right = 0, top = 0;
        bool HasChanged() const { return right > left; }
        void ForgetChanges() { left = bottom = PageSize, right = top = 0; }
    };

    static GlyphAtlas& Shared();

    const Glyph& Find(const Font& font, uint32_t glyph, bool finer = false);
    void Finish();
    std::vector<Page>& Pages() { return pages; }

private:
    struct Job {
        std::unique_ptr<GlyphOutline> outline;
        Glyph place;
        std::vector<uint8_t> field;
    };
    struct Shelf {
        int page, y, height, used;
    };
    void Reserve(Glyph& place);

    std::unordered_map<uint64_t, Glyph> glyphs;
    std::vector<Job> jobs;
    std::vector<Shelf> shelves;
    std::vector<Page> pages;
};
