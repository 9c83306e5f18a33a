#include "Sheets.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <thread>
#include <tuple>

// Every sprite starts at a multiple of this, with as much empty room around it as smaller mip
// levels need.
constexpr int Grid = 8;
// The game keeps only the pages that are on the screen, so a page holds little: small sprites share
// one of this size, and a large one has its own.
constexpr int PageSize = 512;
constexpr int LargestSide = 2048;

static int Padded(int size) { return (size + Grid + Grid - 1) / Grid * Grid; }

// A side that halves evenly for each of the smaller copies that the game makes of a page.
static int WholeLevels(int size) { return (size + 15) / 16 * 16; }

static std::string CacheName(const Picture& picture) {
    uint64_t hash = 14695981039346656037ull;
    for (unsigned char c : picture.svg)
        hash = (hash ^ c) * 1099511628211ull;
    char name[24];
    snprintf(name, sizeof name, "%016llx", static_cast<unsigned long long>(hash));
    return name;
}

// Draws the SVG or reads the PNG; false and a line about it when that fails.
static bool Paint(const Picture& picture, cairo_surface_t* surface) {
    cairo_t* context = cairo_create(surface);
    if (!picture.file.empty()) {
        cairo_surface_t* png = cairo_image_surface_create_from_png(picture.file.c_str());
        bool good = cairo_surface_status(png) == CAIRO_STATUS_SUCCESS;
        cairo_set_source_surface(context, png, 0, 0);
        cairo_paint(context);
        cairo_surface_destroy(png);
        cairo_destroy(context);
        if (!good)
            fprintf(stderr, "%s is no picture\n", picture.file.c_str());
        return good;
    }
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(
        reinterpret_cast<const guint8*>(picture.svg.data()), picture.svg.size(), &error);
    RsvgRectangle all{0, 0, double(picture.width), double(picture.height)};
    bool good = handle && rsvg_handle_render_document(handle, context, &all, &error);
    if (!good)
        fprintf(stderr, "%s cannot be drawn: %s\n%s\n", picture.path.c_str(),
                error ? error->message : "no reason given", picture.svg.c_str());
    if (error)
        g_error_free(error);
    if (handle)
        g_object_unref(handle);
    cairo_destroy(context);
    return good;
}

bool Sheets::Render(const Picture& picture, const std::string& file) const {
    cairo_surface_t* surface =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.width, picture.height);
    bool good = Paint(picture, surface);
    cairo_surface_flush(surface);
    const unsigned char* from = cairo_image_surface_get_data(surface);
    int stride = cairo_image_surface_get_stride(surface);
    std::vector<uint8_t> pixels(size_t(picture.width) * picture.height * 4);
    uint8_t* to = pixels.data();
    // Cairo keeps blue first on this kind of machine; the game wants red first.
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++, to += 4) {
            const unsigned char* p = from + y * stride + x * 4;
            to[0] = p[2], to[1] = p[1], to[2] = p[0], to[3] = p[3];
        }
    cairo_surface_destroy(surface);
    if (good)
        std::ofstream(file, std::ios::binary)
            .write(reinterpret_cast<char*>(pixels.data()), std::streamsize(pixels.size()));
    return good;
}

// A page that is filled from the bottom of a skyline.
struct Skyline {
    std::vector<int> top = std::vector<int>(PageSize / Grid, 0);  // in steps of the grid

    bool Place(int width, int height, int& x, int& y) {
        int columns = width / Grid, rows = height / Grid, best = INT32_MAX, where = -1;
        for (int from = 0; from + columns <= int(top.size()); from++) {
            int level = *std::max_element(top.begin() + from, top.begin() + from + columns);
            if (level + rows <= PageSize / Grid && level < best)
                best = level, where = from;
        }
        if (where < 0)
            return false;
        std::fill_n(top.begin() + where, columns, best + rows);
        x = where * Grid;
        y = best * Grid;
        return true;
    }
};

void Sheets::Pack(std::vector<Picture*>& pictures) {
    std::map<int, Skyline> shared;  // by page
    pages.clear();
    for (Picture* picture : pictures) {
        int width = Padded(picture->width), height = Padded(picture->height);
        auto place = [&](auto& page) {
            return page.second.Place(width, height, picture->x, picture->y);
        };
        picture->page = int(pages.size());
        picture->x = picture->y = 0;
        if (std::max(width, height) > PageSize / 2) {
            pages.push_back({WholeLevels(width), WholeLevels(height)});
        } else if (auto found = std::ranges::find_if(shared, place); found != shared.end()) {
            picture->page = found->first;
        } else {
            place(*shared.try_emplace(picture->page).first);
            pages.push_back({PageSize, PageSize});
        }
        picture->x += Grid / 2;
        picture->y += Grid / 2;
    }
}

// Repeats the outermost pixels of a sprite into the room around it. The card mixes neighbouring
// pixels, and the edge of a colour that fades would otherwise mix with nothing.
static void RepeatEdges(std::vector<uint8_t>& sheet, int sheetWidth, int sheetHeight,
                        const Picture& sprite) {
    constexpr int room = Grid / 2;
    auto pixel = [&](int x, int y) { return &sheet[(size_t(y) * sheetWidth + x) * 4]; };
    const int left = sprite.x, right = left + sprite.width;
    const int top = sheetHeight - sprite.y, bottom = top - sprite.height;
    for (int y = bottom; y < top; y++)
        for (int step = 1; step <= room; step++) {
            memcpy(pixel(left - step, y), pixel(left, y), 4);
            memcpy(pixel(right - 1 + step, y), pixel(right - 1, y), 4);
        }
    const size_t row = size_t(sprite.width + 2 * room) * 4;
    for (int step = 1; step <= room; step++) {
        memcpy(pixel(left - room, bottom - step), pixel(left - room, bottom), row);
        memcpy(pixel(left - room, top - 1 + step), pixel(left - room, top - 1), row);
    }
}

// Does pieces of work side by side and answers whether all went well.
static bool SideBySide(int threads, size_t count, const std::function<bool(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> good = true;
    std::vector<std::jthread> workers;
    for (int i = 0; i < threads; i++)
        workers.emplace_back([&] {
            for (size_t k; (k = next++) < count;)
                if (!work(k))
                    good = false;
        });
    workers.clear();
    return good;
}

bool Sheets::WritePages(const std::vector<Picture*>& pictures) const {
    return SideBySide(threads, pages.size(), [&](size_t number) {
        const int page = int(number);
        const auto [width, height] = pages[page];
        std::vector<uint8_t> sheet(size_t(width) * height * 4);
        for (const Picture* picture : pictures) {
            if (picture->page != page)
                continue;
            std::ifstream in(folder + "/cache/" + CacheName(*picture), std::ios::binary);
            // Rows go from the bottom up, as the graphics card reads them.
            for (int y = 0; y < picture->height; y++)
                in.read(reinterpret_cast<char*>(
                            &sheet[(size_t(height - 1 - picture->y - y) * width + picture->x) * 4]),
                        picture->width * 4);
            if (!in) {
                fprintf(stderr, "%s was not drawn whole\n", picture->path.c_str());
                return false;
            }
            RepeatEdges(sheet, width, height, *picture);
        }
        std::ofstream out(folder + "/page" + std::to_string(page) + ".rgba", std::ios::binary);
        return bool(
            out.write(reinterpret_cast<char*>(sheet.data()), std::streamsize(sheet.size())));
    });
}

bool Sheets::Bake(std::vector<Picture>& pictures) {
    std::string cache = folder + "/cache";
    std::filesystem::create_directories(cache);

    // Sprites that look the same share one place.
    std::map<std::string, Picture*> byDrawing;
    std::vector<Picture*> different, missing;
    std::set<std::string> used;
    for (Picture& picture : pictures) {
        if (picture.width + Grid > LargestSide || picture.height + Grid > LargestSide) {
            fprintf(stderr, "%s is larger than a page\n", picture.path.c_str());
            return false;
        }
        if (!byDrawing.emplace(picture.svg, &picture).second)
            continue;
        different.push_back(&picture);
        std::string name = CacheName(picture);
        used.insert(name);
        std::error_code none;
        if (std::filesystem::file_size(cache + "/" + name, none) !=
            uintmax_t(picture.width) * picture.height * 4)
            missing.push_back(&picture);
    }

    const bool good = SideBySide(threads, missing.size(), [&](size_t i) {
        return Render(*missing[i], cache + "/" + CacheName(*missing[i]));
    });
    drawn = int(missing.size());
    if (!good)
        return false;

    // Frames first, the tallest of them in front; icons in the order of their recipes, so that
    // what is drawn together lies together.
    std::sort(different.begin(), different.end(), [](const Picture* a, const Picture* b) {
        auto rank = [](const Picture* p) {
            bool frame = p->path.starts_with("UI/Frame");
            return std::tuple(!frame, frame ? -p->height : 0, p);
        };
        return rank(a) < rank(b);
    });
    Pack(different);
    for (Picture& picture : pictures) {
        const Picture* shared = byDrawing[picture.svg];
        picture.page = shared->page, picture.x = shared->x, picture.y = shared->y;
    }
    if (!WritePages(different))
        return false;

    std::ofstream index(folder + "/index.txt");
    for (int page = 0; page < int(pages.size()); page++)
        index << "page " << pages[page].width << " " << pages[page].height << " page" << page
              << ".rgba\n";
    for (const Picture& p : pictures) {
        index << "sprite " << p.page << " " << p.x << " " << pages[p.page].height - p.y - p.height
              << " " << p.width << " " << p.height << " " << p.pixelsPerUnit;
        for (const Edges& e : {p.border, p.overhang})
            index << " " << e.left << " " << e.bottom << " " << e.right << " " << e.top;
        index << " " << p.path << "\n";
    }
    index.close();  // its last lines may find no room
    if (!index) {
        fprintf(stderr, "%s/index.txt can't be written\n", folder.c_str());
        return false;
    }

    for (auto& entry : std::filesystem::directory_iterator(cache))
        if (!used.contains(entry.path().filename().string()))
            std::filesystem::remove(entry.path());
    return true;
}
