// Bakes every figure for battle, for large windows and for portraits, on all processors. What has
// not changed since the last time is left alone.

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
// Those that take longest come first.
constexpr FigureQuality qualities[] = {FigureQuality::portrait, FigureQuality::large,
                                       FigureQuality::battle};

struct Job {
    std::string name;
    FigureQuality quality;
};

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
    // Only whole ones get their name, since the next run leaves alone what it finds.
    const std::string draft = path + ".new";
    SaveFigure(BuildFigure(std::move(recipe), FigureLibrary::Roundness(name, quality)), source,
               draft);
    fs::rename(draft, path);
    return true;
}

void DropOld(const std::string& baked, const std::vector<Job>& jobs) {
    std::set<std::string> wanted;
    for (const Job& job : jobs)
        wanted.insert(FigureLibrary::BakedPath(baked, job.name, job.quality));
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
    std::vector<Job> jobs;
    const std::vector<std::string> names = FindFigures(recipes);
    for (FigureQuality quality : qualities)
        for (const std::string& name : names)
            if (FigureLibrary::Has(name, quality))
                jobs.push_back({name, quality});

    std::atomic<size_t> next = 0, made = 0, faults = 0;
    auto work = [&] {
        for (size_t i = next++; i < jobs.size(); i = next++) {
            try {
                made += Bake(jobs[i].name, jobs[i].quality, recipes, baked, code);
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
    DropOld(baked, jobs);
    std::printf("%zu of %zu figures baked\n", size_t(made), jobs.size());
    return faults > 0;
}
