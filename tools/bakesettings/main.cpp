// Paints the ground of every place. What has not changed since the last time is left alone.

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

#include "engine/base/Hash.h"
#include "engine/figure/BakedFigure.h"
#include "engine/gfx/GroundPicture.h"

namespace fs = std::filesystem;

namespace {
std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The recipe, this program, and the scenery that throws shadows.
uint64_t SourceOf(const fs::path& recipe, const Setting& setting, const std::string& figures) {
    // Static, so the program is read and hashed once, not again for each place.
    static const uint64_t program = Hash(ReadFile("/proc/self/exe"));
    uint64_t source = Hash(ReadFile(recipe), program);
    // A prop that stands in ten spots counts once, and the set's order keeps the chain of hashes
    // below the same from run to run.
    std::set<std::string> props;
    for (const PlacedProp& prop : setting.props)
        props.insert("props/" + prop.name);
    // Each hash starts from the one before, so a different number for one prop changes the final
    // result.
    for (const std::string& prop : props)
        source = Hash(std::to_string(BakedSource(
                          FigureLibrary::BakedPath(figures, prop, FigureQuality::battle))),
                      source);
    return source;
}
}  // namespace

int main(int count, char** words) {
    if (count != 3) {
        std::fprintf(stderr, "usage: bakesettings ASSETS BAKED\n");
        return 2;
    }
    const fs::path assets = words[1], baked = words[2];
    FigureLibrary figures((assets / "figures").string(), (baked / "figures").string());
    fs::create_directories(baked / "settings");
    int painted = 0, faults = 0, places = 0;
    std::set<fs::path> wanted;
    for (const auto& file : fs::directory_iterator(assets / "settings")) {
        if (file.path().extension() != ".txt")
            continue;
        places++;
        // A recipe that throws counts as a fault and the other places are still painted.
        try {
            Setting setting = ReadSetting(file.path().string());
            fs::path ground = baked / "settings" / (setting.name + ".ground");
            // Noted before the ground is compared or painted, so the clearing below keeps the old
            // one when it is unchanged or when painting it fails.
            wanted.insert(ground);
            uint64_t source = SourceOf(file.path(), setting, (baked / "figures").string());
            if (GroundPicture::SourceOf(ground.string()) == source)
                continue;
            GroundPicture picture = GroundPicture::Paint(setting, figures);
            // Stored with the picture; the next run compares this number to decide whether to
            // paint.
            picture.source = source;
            // Only whole ones get their name, since the next run leaves alone what it finds.
            const fs::path draft = ground.string() + ".new";
            // The draft isn't among the wanted files, so one that couldn't be saved is cleared
            // away below.
            if (picture.Save(draft.string())) {
                fs::rename(draft, ground);
                painted++;
            } else {
                faults++;
            }
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            faults++;
        }
    }
    // Gathered first and removed afterwards, because a directory that changes while it is listed
    // may or may not show the change.
    std::set<fs::path> old;
    for (const auto& file : fs::directory_iterator(baked / "settings"))
        if (!wanted.contains(file.path()))
            old.insert(file.path());
    for (const fs::path& file : old)
        fs::remove(file);
    // Places left alone count among the second number but not the first, so "0 of 12" with exit
    // code 0 means that nothing had changed.
    std::printf("%d of %d grounds painted\n", painted, places);
    return faults > 0;
}
