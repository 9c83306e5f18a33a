/*
 * Gives glyphs their places on shared pages first and their texels later. Find looks a glyph up by
 * font, number and fineness; a new one gets its outline, a place through Reserve and a job in the
 * queue. Finish turns the queued outlines into distance fields on several threads, then copies
 * them to the pages and widens each page's changed rectangle. A place can be used for layout at
 * once, but its texels hold the letter only after Finish.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/text/DistanceField.h"

namespace {
// The shift rounds down below zero as well: -3 becomes -2, where a division by 2 would give -1.
int FloorHalf(int fine) { return fine >> 1; }
}  // namespace

GlyphAtlas& GlyphAtlas::Shared() {
    static GlyphAtlas atlas;
    return atlas;
}

const GlyphAtlas::Glyph& GlyphAtlas::Find(const Font& font, uint32_t glyph, bool finer) {
    // Font and fineness fill the upper 32 bits, the glyph the lower ones. A glyph without an
    // outline keeps its empty entry and is not asked for again.
    auto [found, isNew] = glyphs.try_emplace(uint64_t(font.Id() * 2 + finer) << 32 | glyph);
    Glyph& place = found->second;
    if (!isNew)
        return place;
    std::unique_ptr<GlyphOutline> outline =
        font.Outline(glyph, LetterSize * (finer ? Finer : 1) * 2);
    if (!outline)
        return place;
    // The outline is in half texels: a left of -3 becomes -2, less 8 of reach is -10. The +1 on
    // the far sides rounds up, so no half texel is cut off.
    place.left = FloorHalf(outline->left) - Reach;
    place.bottom = FloorHalf(outline->bottom) - Reach;
    place.width = FloorHalf(outline->right + 1) + Reach - place.left;
    place.height = FloorHalf(outline->top + 1) + Reach - place.bottom;
    Reserve(place);
    jobs.push_back({std::move(outline), place, {}});
    return place;
}

void GlyphAtlas::Reserve(Glyph& place) {
    // Shelves of similar height waste little: most letters of a language are equally high.
    int height = (place.height + 3) / 4 * 4;
    // A glyph 45 high counts as 48 here and may go on shelves of 48 or 52.
    auto fits = [&](const Shelf& shelf) {
        return shelf.height >= height && shelf.height <= height + 4 &&
               shelf.used + place.width <= PageSize;
    };
    auto shelf = std::find_if(shelves.begin(), shelves.end(), fits);
    if (shelf == shelves.end()) {
        int page = int(pages.size()) - 1, y = 0;
        if (!shelves.empty())
            y = shelves.back().y + shelves.back().height;
        if (page < 0 || y + height > PageSize) {
            pages.emplace_back().texels.resize(size_t(PageSize) * PageSize);
            ++page;
            y = 0;
        }
        shelf = shelves.insert(shelves.end(), {page, y, height, 0});
    }
    place.page = shelf->page;
    place.x = shelf->used;
    place.y = shelf->y;
    shelf->used += place.width;
}

void GlyphAtlas::Finish() {
    if (jobs.empty())
        return;
    std::atomic<size_t> next = 0;
    auto work = [&] {
        std::vector<uint8_t> coverage;
        // The counter gives each job to one thread, which writes to that job alone, so no lock is
        // needed.
        for (size_t i; (i = next++) < jobs.size();) {
            Job& job = jobs[i];
            int width = job.place.width * 2, height = job.place.height * 2;
            coverage.resize(size_t(width) * size_t(height));
            job.outline->Draw(coverage.data(), width, height, job.place.left * 2,
                              job.place.bottom * 2);
            job.field = MakeDistanceField(coverage, width, height, Reach);
        }
    };
    // A few new letters are done before a thread has started.
    std::vector<std::thread> helpers;
    // Nine jobs bring the first helper, 17 the second, up to four beside the calling thread.
    size_t most = std::min<size_t>(std::thread::hardware_concurrency(), 5);
    for (size_t i = 1; i < most && i * 8 < jobs.size(); ++i)
        helpers.emplace_back(work);
    work();
    for (std::thread& helper : helpers)
        helper.join();

    for (const Job& job : jobs) {
        const Glyph& place = job.place;
        Page& page = pages[size_t(place.page)];
        for (int row = 0; row < place.height; ++row)
            std::copy_n(&job.field[size_t(row) * size_t(place.width)], place.width,
                        &page.texels[size_t(place.y + row) * PageSize + size_t(place.x)]);
        page.left = std::min(page.left, place.x);
        page.bottom = std::min(page.bottom, place.y);
        page.right = std::max(page.right, place.x + place.width);
        page.top = std::max(page.top, place.y + place.height);
    }
    jobs.clear();
}
