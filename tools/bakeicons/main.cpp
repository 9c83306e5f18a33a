// Turns the recipes for icons and frames into the sheets that the game draws from.

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

#include "FrameDrawing.h"
#include "IconDrawing.h"
#include "Sheets.h"

static std::vector<std::string> Recipes(const std::string& folder) {
    std::vector<std::string> files;
    for (auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt")
            files.push_back(entry.path().string());
    // A directory is listed in no fixed order. Sorting gives the sprites the same order at the
    // next run, and with it the same places on the pages.
    std::sort(files.begin(), files.end());
    return files;
}

static int Bake(std::vector<Picture>& pictures, const std::string& output) {
    // hardware_concurrency may answer 0 when it doesn't know; the clamp turns that into one thread
    // and stops at four.
    Sheets sheets(output, int(std::clamp(std::thread::hardware_concurrency(), 1u, 4u)));
    if (!sheets.Bake(pictures))
        return 1;
    printf("%zu sprites on %d pages, %d drawn anew\n", pictures.size(), int(sheets.pages.size()),
           sheets.drawn);
    return 0;
}

// All PNGs of a folder, as sprites of another one: "FOLDER=SPRITE_FOLDER".
static void Collect(const std::string& pair, std::vector<Picture>& pictures) {
    // Without a sign, find gives npos: substr(0, npos) is the whole text and npos + 1 wraps to 0,
    // so one name then serves as both folders.
    size_t sign = pair.find('=');
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::directory_iterator(pair.substr(0, sign)))
        if (entry.path().extension() == ".png")
            files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    for (const std::filesystem::path& file : files) {
        std::ifstream in(file, std::ios::binary);
        std::string data((std::istreambuf_iterator<char>(in)), {});
        // Width and height stand at a fixed place near the start of every PNG.
        auto number = [&](size_t at) {
            // Bytes behind the end of a short file count as 0, so nothing is read outside the
            // data.
            auto byte = [&](size_t i) {
                return i < data.size() ? int(static_cast<unsigned char>(data[i])) : 0;
            };
            // The highest byte comes first: 0, 0, 1, 64 is 256 + 64 = 320.
            return byte(at) << 24 | byte(at + 1) << 16 | byte(at + 2) << 8 | byte(at + 3);
        };
        Picture picture;
        picture.path = pair.substr(sign + 1) + "/" + file.stem().string();
        picture.file = file;
        picture.width = number(16);
        picture.height = number(20);
        // Sheets::Bake compares this text and names the cache file by its hash, so equal PNGs
        // share one place. It is moved last because number() still reads data above; Paint goes by
        // the file name and doesn't parse it.
        picture.svg = std::move(data);  // tells pictures apart
        pictures.push_back(std::move(picture));
    }
}

int main(int count, char** arguments) {
    // Four words are the program, the flag, the output and at least one pair of folders.
    if (count >= 4 && std::string(arguments[1]) == "--pictures") {
        std::vector<Picture> pictures;
        for (int i = 3; i < count; i++)
            Collect(arguments[i], pictures);
        return Bake(pictures, arguments[2]);
    }
    if (count != 4) {
        fprintf(stderr,
                "usage: bakeicons ASSETS ICON_SET.json OUTPUT\n"
                "       bakeicons --pictures OUTPUT FOLDER_OF_PNGS=SPRITE_FOLDER...\n");
        return 2;
    }
    std::string assets = arguments[1], output = arguments[3];
    Glyphs glyphs(arguments[2], assets + "/glyphs.txt");
    Palettes palettes;
    palettes.Read(assets + "/palettes.txt");

    std::vector<Picture> pictures;
    // Shared by frames and icons, so a frame and an icon can't have the same path either.
    std::set<std::string> paths;
    std::string folder;
    // "in FOLDER" names the folder of the sprites below it.
    auto entersFolder = [&](const RecipeLine& line) {
        if (!line.text.starts_with("in "))
            return false;
        // "in UI/Icon" makes the folder "UI/Icon/", ready to be put in front of a name.
        folder = Trim(line.text.substr(3)) + "/";
        return true;
    };
    auto add = [&](const RecipeLine& line, Picture picture) {
        // The path goes into the set before the picture is moved away, as the message needs it
        // too.
        if (!paths.insert(picture.path).second)
            Fail(line, "a second sprite \"" + picture.path + "\"");
        pictures.push_back(std::move(picture));
    };

    FrameDrawing frames(glyphs, palettes, assets + "/frames");
    for (const std::string& file : Recipes(assets + "/frames")) {
        // A folder named in one recipe file must not carry over into the next.
        folder.clear();
        for (const RecipeLine& line : ReadRecipe(file)) {
            if (entersFolder(line))
                continue;
            // The first colon ends the name; later ones stay in the text of the layers.
            size_t colon = line.text.find(':');
            if (colon == std::string::npos)
                Fail(line, "a frame is \"name: layer, layer, ...\"");
            add(line, frames.Draw(line, folder + Trim(line.text.substr(0, colon)),
                                  line.text.substr(colon + 1)));
        }
    }
    IconDrawing icons(glyphs, palettes);
    for (const std::string& file : Recipes(assets + "/icons")) {
        folder.clear();
        for (const RecipeLine& line : ReadRecipe(file))
            if (!entersFolder(line))
                add(line, icons.Draw(line, folder));
    }

    return Bake(pictures, output);
}
