// Draws an icon of every hero and monster and an illustration of every hero, under the names that
// the interface asks for. What has not changed since the last time is left alone.

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <thread>

#include "Text.h"
#include "engine/base/Hash.h"
#include "engine/figure/BakedFigure.h"
#include "engine/figure/FigureLibrary.h"
#include "engine/gfx/Portrait.h"
#include "engine/gfx/Renderer.h"

namespace fs = std::filesystem;

namespace {

// One row of a table: the id names the pictures, the figure is a path below the figures' folder.
struct Subject {
    std::string id, figure, element;
    bool hero = false;
};

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The hero ArcherR is the figure heroes/archer, the pet PetCub pets/cub, the monster Goblin
// monsters/goblin.
std::string FigureOf(std::string id, bool hero) {
    // The beginning "pet" is looked for after the letters are made small, so "PetCub" matches. For
    // other heroes the last letter is dropped whatever it is: "archerr" becomes "archer".
    id = Lower(id);
    if (!hero)
        return "monsters/" + id;
    return id.starts_with("pet") ? "pets/" + id.substr(3) : "heroes/" + id.substr(0, id.size() - 1);
}

void ReadTable(const fs::path& file, bool hero, std::vector<Subject>& subjects) {
    std::ifstream in(file);
    std::string line;
    std::getline(in, line);
    std::vector<std::string> head = Split(line, ',');
    // Without such a column this is the number of columns, and the test below then skips rows that
    // are no longer than the head. That test also leaves out rows that end before their element,
    // and makes sure that cells[0] exists.
    size_t element = size_t(std::find(head.begin(), head.end(), "element") - head.begin());
    while (std::getline(in, line)) {
        std::vector<std::string> cells = Split(line, ',');
        if (cells.size() > element)
            subjects.push_back({cells[0], FigureOf(cells[0], hero), cells[element], hero});
    }
}

// Which picture was drawn from what, as the last run left it.
class Sources {
public:
    explicit Sources(fs::path file) : file(std::move(file)) {
        // The parameter hides the member and has been moved from, hence this->file. When there is
        // no such file yet, nothing is known and the pictures are drawn.
        std::ifstream in(this->file);
        std::string name;
        for (uint64_t source; in >> name >> source;)
            known[name] = source;
    }
    // Notes the new number even when the answer is no, so it has to be asked about each picture
    // that Save should remember. Names that nobody asks about in this run drop out of the file. A
    // picture that was deleted is drawn again although its number still fits.
    bool Same(const std::string& name, uint64_t source, const fs::path& picture) {
        current[name] = source;
        auto found = known.find(name);
        return found != known.end() && found->second == source && fs::exists(picture);
    }
    void Save() const {
        std::ofstream out(file);
        for (const auto& [name, source] : current)
            out << name << ' ' << source << '\n';
    }

private:
    fs::path file;
    std::map<std::string, uint64_t> known, current;
};

}  // namespace

int main(int count, char** words) {
    if (count != 3) {
        std::fprintf(stderr, "usage: bakeportraits ASSETS BAKED\n");
        return 2;
    }
    const fs::path assets = words[1], baked = words[2];
    const fs::path icons = baked / "portraits", pictures = baked / "pictures/UI";
    for (const fs::path& folder : {icons, pictures / "Illust/Illust", pictures / "Monster"})
        fs::create_directories(folder);

    // The program's own bytes and the shaders run through one hash, each result being the start of
    // the next. A change to one of them therefore redraws the portraits.
    uint64_t program = Hash(ReadFile("/proc/self/exe"));
    for (const char* shader : {"frame", "light", "joints", "figure", "ground", "effect"})
        program = Hash(ReadFile(assets / "shaders" / (std::string(shader) + ".glsl")), program);

    std::vector<Subject> subjects;
    ReadTable(assets / "tables/Character.csv", true, subjects);
    ReadTable(assets / "tables/Monster.csv", false, subjects);

    RendererOptions options;
    options.display = Display::offscreen;
    options.width = options.height = 64;
    options.shaders = (assets / "shaders").string();
    Renderer renderer(options);
    // Checked before anything is drawn, since without a display there is nothing to draw with.
    if (renderer.GetDisplay() == Display::none) {
        std::fprintf(stderr, "Portraits need OpenGL ES 3 (libgles2, libegl1, libgl1-mesa-dri).\n");
        return 1;
    }

    const std::string figureFolder = (baked / "figures").string();
    FigureLibrary figures((assets / "figures").string(), figureFolder);
    Sources sources(baked / "portraits.sources");
    // Counted by the saving threads, so it is atomic; drawn changes on the main thread alone.
    std::atomic<int> lost = 0;
    // Declared after lost, so that on an early way out the threads are joined before the counter
    // they refer to is gone.
    std::vector<std::jthread> savers;
    int drawn = 0;
    auto save = [&](const fs::path& file, Picture picture) {
        drawn++;
        // Keeps at most eight pictures in memory for saving. Erasing the first moves the second
        // over it, and a jthread joins its old thread before it takes another.
        if (savers.size() >= 8)
            savers.erase(savers.begin());  // waits for the oldest
        // The thread outlives this call, so it owns the path and the pixels; lost is the one thing
        // it borrows.
        savers.emplace_back([file, picture = std::move(picture), &lost] {
            if (picture.SavePng(file.string()))
                return;
            std::error_code none;
            fs::remove(file, none);  // or the next run would take it for drawn
            ++lost;
        });
    };
    for (const Subject& subject : subjects) {
        uint64_t source = Hash(subject.element, program);
        source ^= BakedSource(
            FigureLibrary::BakedPath(figureFolder, subject.figure, FigureQuality::portrait));
        // Called where a picture is really due, so an unchanged subject doesn't ask the library
        // for its figure.
        auto figure = [&]() -> const Figure& {
            return figures.Get(subject.figure, FigureQuality::portrait);
        };
        // Pets stand in the table of heroes, so their icons go with those of the heroes.
        fs::path icon = (subject.hero ? icons : pictures / "Monster") / (subject.id + ".png");
        if (!sources.Same(subject.id, source, icon))
            save(icon, Portrait::Icon(renderer, figure(), subject.element,
                                      subject.figure.starts_with("heroes/")));
        fs::path large = pictures / "Illust/Illust" / (subject.id + ".png");
        // Pets get no illustration. The added "/large" keeps its number apart from the icon's:
        // "ArcherR" and "ArcherR/large" are two entries.
        if (subject.figure.starts_with("heroes/") &&
            !sources.Same(subject.id + "/large", source, large))
            save(large, Portrait::Illustration(renderer, figure(),
                                               figures.Get("props/isle", FigureQuality::portrait),
                                               subject.element));
    }
    // Joins the remaining threads, so that lost is final before it is subtracted and decides the
    // exit code.
    savers.clear();
    sources.Save();
    std::printf("%d portraits drawn of %zu figures\n", drawn - lost, subjects.size());
    return lost > 0;
}
