// Bakes every figure for battle and for portraits, on all processors. What has not changed since
// the last time is left alone.

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <thread>

#include "engine/base/Hash.h"
#include "engine/figure/BakedFigure.h"
#include "engine/figure/FigureBuilder.h"
#include "engine/figure/FigureLibrary.h"

namespace fs = std::filesystem;

namespace {
constexpr FigureQuality qualities[] = {FigureQuality::battle, FigureQuality::portrait};

// A change to the code that makes figures changes them too. Taken from its text, so that debug and
// release builds can share what either has baked.
uint64_t HashOfCode(const fs::path& folder) {
    uint64_t hash = 0;
    for (const auto& entry : fs::directory_iterator(folder)) {
        std::ifstream file(entry.path(), std::ios::binary);
        hash ^= Hash(std::string(std::istreambuf_iterator<char>(file), {}));
    }
    return hash;
}

std::vector<std::string> FindFigures(const fs::path& recipes) {
    std::vector<std::string> names;
    for (const auto& file : fs::recursive_directory_iterator(recipes)) {
        const std::string folder = file.path().parent_path().filename().string();
        if (file.path().extension() == ".txt" && folder != "bodies" && folder != "parts")
            names.push_back(fs::relative(file.path(), recipes).replace_extension().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

// Says whether there was anything to do.
bool Bake(const std::string& name, FigureQuality quality, const std::string& recipes,
          const std::string& baked, uint64_t code) {
    FigureRecipe recipe = ReadFigureRecipe(recipes + "/" + name + ".txt");
    const uint64_t source = recipe.content ^ code;
    const std::string path = FigureLibrary::BakedPath(baked, name, quality);
    if (BakedSource(path) == source)
        return false;
    fs::create_directories(fs::path(path).parent_path());
    SaveFigure(BuildFigure(std::move(recipe), FigureLibrary::Roundness(name, quality)), source,
               path);
    return true;
}

void DropOld(const std::string& baked, const std::vector<std::string>& names) {
    std::set<std::string> wanted;
    for (const std::string& name : names)
        for (FigureQuality quality : qualities)
            wanted.insert(FigureLibrary::BakedPath(baked, name, quality));
    std::vector<fs::path> old;
    for (const auto& file : fs::recursive_directory_iterator(baked))
        if (file.is_regular_file() && !wanted.contains(file.path().string()))
            old.push_back(file.path());
    for (const fs::path& path : old)
        fs::remove(path);
}
}  // namespace

int main(int count, char** words) {
    if (count != 4) {
        std::fprintf(stderr, "usage: bakefigures RECIPES BAKED CODE\n");
        return 2;
    }
    const std::string recipes = words[1], baked = words[2];
    const uint64_t code = HashOfCode(words[3]);
    const std::vector<std::string> names = FindFigures(recipes);

    std::atomic<size_t> next = 0, made = 0, faults = 0;
    auto work = [&] {
        for (size_t i = next++; i < names.size() * 2; i = next++) {
            try {
                // Portraits take longest, so they come first.
                bool portrait = i < names.size();
                made += Bake(names[i % names.size()], qualities[portrait], recipes, baked, code);
            } catch (const std::exception& error) {
                std::fprintf(stderr, "%s\n", error.what());
                ++faults;
            }
        }
    };
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers)
        worker = std::jthread(work);
    workers.clear();

    fs::create_directories(baked);
    DropOld(baked, names);
    std::printf("%zu of %zu figures baked\n", size_t(made), names.size() * 2);
    return faults > 0;
}
