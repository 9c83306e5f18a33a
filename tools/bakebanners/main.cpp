// Takes a wide picture of every place that is fought in, with those who wait there.

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <stdexcept>

#include "Text.h"
#include "engine/figure/FigureLibrary.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/WorldView.h"

namespace fs = std::filesystem;

namespace {

constexpr int Width = 1332, Height = 348;  // sharp at 1080 lines

// Figures are names for the figure library, such as "heroes/priest", and ReadScenes puts each in
// only once.
struct Scene {
    std::string setting;
    std::vector<std::string> figures;
    bool endsWithBoss = false;  // then the last figure always takes the last spot
};

// What each place looks like; some share that.
std::map<std::string, std::string> ReadSettings(const fs::path& templates) {
    pugi::xml_document document;
    if (!document.load_file(templates.c_str()))
        throw std::runtime_error(templates.string() + ": cannot be read");
    std::map<std::string, std::string> settings;
    // With pugixml a missing attribute reads as an empty text, so a place without a setting is
    // still entered.
    for (const pugi::xml_node& place : document.child("templates").children("object"))
        settings[place.attribute("name").value()] = place.attribute("setting").value();
    return settings;
}

// By the names that the game asks for: a dungeon's own, else that of the place.
std::map<std::string, Scene> ReadScenes(const fs::path& table,
                                        const std::map<std::string, std::string>& settings) {
    std::map<std::string, Scene> scenes;
    std::ifstream in(table);
    std::string line;
    std::getline(in, line);
    std::vector<std::string> head = Split(line, ',');
    auto column = [&](const char* name) {
        return size_t(std::find(head.begin(), head.end(), name) - head.begin());
    };
    // The five mob columns must stand side by side, since only the first is looked up by name.
    size_t chapter = column("chapter"), place = column("prefab"), mobs = column("mobId1");
    while (std::getline(in, line)) {
        std::vector<std::string> cells = Split(line, ',');
        // Shorter rows are passed over, which also keeps the five mob cells below within bounds.
        if (cells.size() < mobs + 5)
            continue;
        // An unknown place ends the whole run, rather than leaving the game without its banner.
        auto setting = settings.find(cells[place]);
        if (setting == settings.end())
            throw std::runtime_error("the place \"" + cells[place] + "\" has no template");
        Scene scene{setting->second, {}};
        // Empty cells and repeated mobs are dropped while the order of the cells is kept, so the
        // last figure is the last new mob of the row.
        for (size_t i = mobs; i < mobs + 5; i++)
            if (std::string figure = "monsters/" + Lower(cells[i]);
                !cells[i].empty() && std::find(scene.figures.begin(), scene.figures.end(),
                                               figure) == scene.figures.end())
                scene.figures.push_back(figure);
        // A place without mobs shows three heroes instead. This also means that no scene is
        // without figures, which the back() calls below rely on.
        if (scene.figures.empty())
            scene.figures = {"heroes/priest", "heroes/archer", "heroes/warrior"};
        // Chapters from 100 up are dungeons and get a picture under their own lower-case name from
        // the first cell. The rest share one under the name of their place, spelled as in the
        // table.
        bool dungeon = atoi(cells[chapter].c_str()) >= 100;
        scene.endsWithBoss = dungeon;
        // A new name starts with an empty scene, so its first row always has more figures and
        // fills it. For stages with 2, 4 and 4 kinds, the second is taken whole and the third only
        // replaces the last figure; a later one with 3 changes nothing.
        Scene& known = scenes[dungeon ? Lower(cells[0]) : cells[place]];
        // The stage where one meets most kinds speaks for the place. Its boss is that of the last
        // stage, others only visit.
        if (scene.figures.size() > known.figures.size())
            known = scene;
        else if (scene.figures.size() == known.figures.size())
            known.figures.back() = scene.figures.back();
    }
    return scenes;
}

}  // namespace

int main(int count, char** words) {
    // The program's own name counts as one of the three.
    if (count != 3) {
        std::fprintf(stderr, "usage: bakebanners ASSETS BAKED\n");
        return 2;
    }
    const fs::path assets = words[1], baked = words[2], folder = baked / "pictures/UI/Banner";
    fs::create_directories(folder);

    RendererOptions options;
    options.display = Display::offscreen;
    // The renderer's own surface can be tiny, because the pictures are drawn into a separate
    // target.
    options.width = options.height = 64;
    options.shaders = (assets / "shaders").string();
    Renderer renderer(options);
    if (renderer.GetDisplay() == Display::none) {
        std::fprintf(stderr, "Banners need OpenGL ES 3 (libgles2, libegl1, libgl1-mesa-dri).\n");
        return 1;
    }
    FigureLibrary figures((assets / "figures").string(), (baked / "figures").string());
    // Drawn at 2664 by 696 and halved before saving, which smooths the edges. The one target
    // serves all the banners, each being read out before the next is drawn.
    auto target = RenderTexture::Create(Width * 2, Height * 2, 4);
    int taken = 0;
    for (const auto& [name, scene] : ReadScenes(
             assets / "tables/Chapter.csv", ReadSettings(assets / "templates/backgrounds.xml"))) {
        WorldView view;
        view.place = Place::Load((assets / "settings").string(), (baked / "settings").string(),
                                 scene.setting, figures);
        view.light = view.place->Light();
        view.camera = WorldCamera::Over({0, 0, -5.4f}, 21, 4.3f);
        // The effects are turned towards the camera, so it has to be set first.
        view.effects.Face(view.camera);
        view.time = 1.3f;

        // From the middle to the right, the last and largest at the back.
        constexpr Vec3 spots[5]{
            {1.6f, 0, .6f}, {4.2f, 0, -1.1f}, {6.6f, 0, .9f}, {9, 0, -.8f}, {12.4f, 0, -2.6f}};
        // The figures keep pointers into this list. It gets its full size at once, because growing
        // would move the poses, and it has to live until Draw is done.
        std::vector<FigurePose> poses(scene.figures.size());
        for (size_t i = 0; i < scene.figures.size(); i++) {
            // This reference holds only until the next figure is added, so everything is set
            // within one round.
            FigureInstance& one = view.figures.emplace_back();
            one.figure = &figures.Get(scene.figures[i]);
            // A figure without an idle clip is left without a pose. The others start .23 apart, so
            // that they do not all stand alike.
            if (const FigureClip* clip = one.figure->Clip("idle")) {
                one.figure->Sample(*clip, .23f * float(i), poses[i]);
                one.pose = &poses[i];
            }
            // The tallest stoop a little, so that nobody loses his head.
            float scale = std::min(1.14f, 5 / std::max(1.f, one.figure->height));
            // In a dungeon with three figures they take spots 0, 1 and 4, so the boss stands far
            // right at the back even in a small group.
            Vec3 spot =
                scene.endsWithBoss && i + 1 == scene.figures.size() ? spots[4] : spots[i % 5];
            // Each figure is turned 9 further than the one before, from -50 to -14 for the fifth.
            // As for the scale, a height of 10 is halved to 5, while one of 4 would allow 1.25 and
            // is held at 1.14.
            one.world = StandingFigure(spot, -50 + 9 * float(i), scale);
            one.line = true;
        }
        renderer.Draw(view, target.get());
        // The first picture that cannot be saved ends the run with an error; those already written
        // stay.
        if (!target->Read().Halved().SavePng((folder / (name + ".png")).string()))
            return 1;
        taken++;
    }
    std::printf("%d banners taken\n", taken);
    return 0;
}
