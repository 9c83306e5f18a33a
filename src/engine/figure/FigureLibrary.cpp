/*
 * Hands out finished figures by name and quality from a cache with one map per quality. On a miss,
 * Get calls Read, which prefers the baked file and falls back to building from the recipe text; if
 * that throws too, a magenta box takes the figure's place in the cache. Names lists the recipes on
 * disk, and the static helpers hold the rules for roundness and file names that depend on quality.
 */
#include "engine/figure/FigureLibrary.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/figure/BakedFigure.h"
#include "engine/figure/FigureBuilder.h"

namespace {
Figure PinkBox(const std::string& name) {
    FigureRecipe recipe;
    recipe.figure.name = name;
    recipe.figure.joints.push_back({.name = "root"});
    recipe.figure.stance.resize(1);
    Solid box;
    box.shape = Solid::Shape::box;
    box.numbers = {1, 1.6f, 1};
    box.lowColor = box.highColor = {1, 0, 1};
    box.place = {0, 0.8f, 0};
    box.copies = {{}};
    recipe.solids.push_back(box);
    return BuildFigure(std::move(recipe), FigureRoundness::battle);
}
}  // namespace

FigureLibrary::FigureLibrary(std::string recipeFolder, std::string bakedFolder)
    : recipes(std::move(recipeFolder)), baked(std::move(bakedFolder)) {}

const Figure& FigureLibrary::Get(std::string_view name, FigureQuality quality) {
    auto& known = figures[int(quality)];
    if (auto found = known.find(name); found != known.end())
        return found->second;
    const std::string key(name);
    try {
        // The right side is evaluated before known[key] makes an entry, so a Read that throws
        // leaves no empty figure behind.
        return known[key] = Read(key, quality);
    } catch (const std::exception& error) {
        Log::Error("Figure '" + key + "' is shown as a box: " + error.what());
        // The box is kept like any figure, so later calls find it and neither read nor log the
        // broken one again.
        return known[key] = PinkBox(key);
    }
}

Figure FigureLibrary::Read(const std::string& name, FigureQuality quality) const {
    const std::string path = BakedPath(baked, name, quality);
    try {
        if (std::filesystem::exists(path))
            return ReadBakedFigure(path);
    } catch (const std::exception& error) {
        Log::Error("Figure '" + name + "' is built anew from its recipe: " + error.what());
    }
    return LoadFigure(recipes + "/" + name + ".txt", Roundness(name, quality));
}

std::vector<std::string> FigureLibrary::Names(const std::string& folder) const {
    std::vector<std::string> names;
    std::error_code none;
    // With the error code, a folder that cannot be opened gives an empty list instead of an
    // exception.
    for (const auto& file : std::filesystem::directory_iterator(recipes + "/" + folder, none))
        if (file.path().extension() == ".txt")
            names.push_back(folder + "/" + file.path().stem().string());
    std::sort(names.begin(), names.end());
    return names;
}

static bool IsScenery(std::string_view name) { return name.starts_with("props/"); }

bool FigureLibrary::Has(std::string_view name, FigureQuality quality) {
    return quality != FigureQuality::large || !IsScenery(name);
}

float FigureLibrary::Roundness(std::string_view name, FigureQuality quality) {
    // Portrait is tested first, so "props/barrel" gets 0.004 as a portrait and 0.065 in the other
    // two qualities.
    if (quality == FigureQuality::portrait)
        return FigureRoundness::portrait;
    if (IsScenery(name))
        return FigureRoundness::scenery;
    return quality == FigureQuality::large ? FigureRoundness::large : FigureRoundness::battle;
}

std::string FigureLibrary::BakedPath(const std::string& folder, std::string_view name,
                                     FigureQuality quality) {
    // Indexed by the value of FigureQuality, so both must keep the same order.
    constexpr const char* endings[] = {".battle", ".large", ".portrait"};
    return folder + "/" + std::string(name) + endings[int(quality)];
}
