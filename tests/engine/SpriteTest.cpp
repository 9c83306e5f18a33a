/*
 * Tests the sprite library against the baked pictures, and the cutting of a sprite into quads
 * against numbers worked out by hand. Baked loads the sheets once for the tests that only look
 * things up, while the test of the tables fills a library of its own from several folders. The
 * expected pictures come partly from lists in the code and partly from the CSV tables of the
 * project, so a new row without its picture fails here. The pixel test reads whole pages back and
 * looks at their alpha.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <fstream>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/gfx/SpriteLibrary.h"

// The sheets as the build has drawn them.
static SpriteLibrary& Baked() {
    // Both statics are set on the first call only. The result is kept and checked each time, so a
    // failed load shows in every test that calls this and not just in the first.
    static SpriteLibrary library;
    static bool loaded = library.Load(BAKED_ASSETS "/sprites");
    EXPECT_TRUE(loaded);
    return library;
}

TEST(SpriteLibrary, HasEveryPictureThatTheGameAsksForByName) {
    std::vector<std::string> paths;
    for (const char* name : {"ui_icon_star_1", "ui_icon_star_3", "ui_icon_rank_1", "ui_icon_rank_2",
                             "ui_icon_rank_3", "ui_icon_none"})
        paths.push_back(std::string("UI/UI_Icon/") + name);
    for (const char* name : {"tanker", "healer", "physical_attack", "magical_attack", "weapon",
                             "armor", "accessory", "equipment_q"})
        paths.push_back(std::string("Sprite Assets/UIIconEquipment/ui_icon_") + name);
    for (const char* element : {"fire", "water", "nature", "dark", "light"}) {
        paths.push_back(std::string("UI/UI_Icon/ui_icon_") + element);
        paths.push_back(std::string("UI/UI_Frame/ui_frame_cha_") + element);
    }
    for (const char* rank : {"f", "d", "c", "b", "a", "s", "ss", "sss", "sss+"}) {
        paths.push_back(std::string("UI/UI_Frame/ui_frame_cha_f_") + rank);
        paths.push_back(std::string("UI/UI_Frame/ui_text_") + rank);
    }
    for (int i = 1; i <= 8; i++)
        paths.push_back("Sprite Assets/UIIconEquipment/ui_frame_equipment_" + std::to_string(i));
    for (int i = 1; i <= 6; i++)
        paths.push_back("UI/UI_Icon/dice_" + std::to_string(i));
    paths.push_back("Images/UiNew/ui_frame_gauge_green");
    paths.push_back("GuildMarks/GuildMarks_0");

    for (const std::string& path : paths) {
        const Sprite* sprite = Baked().Find(path);
        // Stops the test at a missing picture, because the next line reads from the pointer.
        ASSERT_TRUE(sprite) << path;
        // Find also accepts a bare name, so this makes sure that the sprite is the one at the full
        // path.
        EXPECT_EQ(sprite->path, path);
    }
}

TEST(SpriteLibrary, HasAPictureOfEveryItemHeroMonsterAndPlace) {
    // Not the shared library, since adding to that would change what other tests find in it.
    SpriteLibrary library;
    library.Load(BAKED_ASSETS "/portraitSheets");
    library.AddPictures(BAKED_ASSETS "/pictures");
    library.Load(BAKED_ASSETS "/sprites");
    auto check = [&](const char* table, size_t column, const std::string& folder) {
        std::ifstream in(std::string(PROJECT_DIR "/assets/tables/") + table);
        std::string line;
        // Skips the row with the headings.
        std::getline(in, line);
        while (std::getline(in, line)) {
            std::istringstream cells(line);
            std::string cell;
            // Reads column + 1 cells and keeps the last: column 5 takes six reads. It splits at
            // every comma, so cells up to that column must not contain one.
            for (size_t i = 0; i <= column; i++)
                std::getline(cells, cell, ',');
            // Banners are looked up in lower case, other names as the table writes them. The
            // unsigned char matters because tolower must not get a negative value.
            std::transform(cell.begin(), cell.end(), cell.begin(), [&](unsigned char c) {
                return folder == "UI/Banner/" ? char(std::tolower(c)) : char(c);
            });
            EXPECT_TRUE(library.Find(folder + cell)) << table << ": " << folder << cell;
        }
    };
    check("Equipment.csv", 0, "Sprite Assets/UIIconEquipment/");
    check("Character.csv", 0, "Sprite Assets/UIIconEquipment/");
    check("Monster.csv", 0, "UI/Monster/");
    check("Chapter.csv", 5, "UI/Banner/");
}

TEST(SpriteLibrary, PagesHoldEverySpriteAndRepeatItsEdgesAround) {
    for (const SpritePage& page : Baked().Pages()) {
        std::vector<uint8_t> pixels = page.ReadPixels();
        // Four bytes for each pixel, the last of them alpha. The indexing below rests on this
        // size.
        ASSERT_EQ(pixels.size(), size_t(page.width) * page.height * 4);
        for (const Sprite* sprite : Baked().FindAll("UI")) {
            if (sprite->page != &page)
                continue;
            // The rectangle of the picture itself, without the repeated edge around it.
            const Rect& r = sprite->pixels;
            auto alpha = [&](float x, float y) {
                return pixels[(size_t(y) * page.width + size_t(x)) * 4 + 3];
            };
            // Counts visible pixels; a sprite that was never drawn would have none.
            int seen = 0;
            for (float y = r.y; y < r.y + r.height; y++)
                for (float x = r.x; x < r.x + r.width; x++)
                    seen += alpha(x, y) > 0;
            EXPECT_GT(seen, 0) << sprite->path << " is empty";
            int different = 0;
            // Compares the fourth pixel outside with the outermost one inside. With y = 10 and
            // height 20 the rows 6 and 10 must match, and 33 and 29. Sprites must therefore lie at
            // least four pixels inside the page.
            for (float x = r.x; x < r.x + r.width; x++)
                different += alpha(x, r.y - 4) != alpha(x, r.y) ||
                             alpha(x, r.y + r.height + 3) != alpha(x, r.y + r.height - 1);
            for (float y = r.y; y < r.y + r.height; y++)
                different += alpha(r.x - 4, y) != alpha(r.x, y) ||
                             alpha(r.x + r.width + 3, y) != alpha(r.x + r.width - 1, y);
            EXPECT_EQ(different, 0) << sprite->path;
        }
    }
}

TEST(SpriteLibrary, FindsByPathNameAndFolder) {
    SpriteLibrary& library = Baked();
    EXPECT_EQ(library.Find("ui_icon_gold"), library.Find("UI/UI_Icon/ui_icon_gold"));
    // Find answers an unknown path with null, unlike Get, which returns a sprite without a page.
    EXPECT_EQ(library.Find("UI/UI_Icon/nothing"), nullptr);
    EXPECT_EQ(library.FindAll("UI/Skill/").size(), 32u);
    // A folder is matched by whole names, so the beginning of "Skill" finds nothing.
    EXPECT_TRUE(library.FindAll("UI/Ski").empty());
}

TEST(SpriteLibrary, ReportsAMissingPictureOnce) {
    std::vector<std::string> lines;
    // The sink refers to lines, so it has to be taken out again before this test ends; that is
    // done ahead of the ASSERT, which may return early.
    Log::SetSink([&](LogLevel, std::string_view text) { lines.emplace_back(text); });
    SpriteLibrary library;
    const Sprite* missing = library.Get("UI/UI_Icon/lost");
    // The second call returns the same sprite and adds no line to the log.
    EXPECT_EQ(library.Get("UI/UI_Icon/lost"), missing);
    Log::SetSink({});
    EXPECT_EQ(missing->page, nullptr);
    EXPECT_EQ(missing->name, "lost");
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("lost"), std::string::npos);
}

TEST(Sprite, SlicesKeepCornersAndShrinkThemTogether) {
    SpritePage page;
    page.width = page.height = 100;
    Sprite sprite;
    sprite.page = &page;
    sprite.pixels = {0, 0, 60, 60};
    sprite.border = {24, 24, 24, 24};
    sprite.overhang = {4, 4, 4, 4};
    sprite.pixelsPerUnit = 2;
    // The overhang does not count: (60-4-4) pixels at 2 per unit are 26.
    EXPECT_EQ(sprite.NativeSize(), (Vec2{26, 26}));

    std::array<SpriteQuad, 9> quads;
    // The overhang of 2 units widens the place to {8, 8, 104, 54}, and corners of 24 pixels become
    // 12 units.
    ASSERT_EQ(sprite.Quads({10, 10, 100, 50}, quads), 9);
    EXPECT_EQ(quads[0].place, (Rect{8, 8, 12, 12}));
    // The last quad ends at the far corner: 8+104-12 = 100 and 8+54-12 = 50.
    EXPECT_EQ(quads[8].place, (Rect{100, 50, 12, 12}));
    // Its pixels begin at 60-24 = 36 on a page of 100.
    EXPECT_EQ(quads[8].uv, (Rect{.36f, .36f, .24f, .24f}));

    // Half as high as its corners need: they are drawn at half size on every side.
    int count = sprite.Quads({0, 0, 100, 10}, quads);
    // The corners now fill the whole height, so the middle row vanishes and two rows of three
    // remain.
    EXPECT_EQ(count, 6);
    // Without their overhang two corners need 2*(12-2) = 20 units, and there are 10. The factor
    // 0.5 makes the corner 6 and the overhang 1, in width as well as in height.
    EXPECT_EQ(quads[0].place, (Rect{-1, -1, 6, 6}));
}
