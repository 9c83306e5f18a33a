/*
 * Translates resource paths into template paths by their beginning, and looks the templates up
 * under the result.
 */
#include "battle/Prefabs.h"

#include <utility>

#include "engine/scene/SceneFile.h"

std::string Prefabs::TemplatePath(std::string_view resourcePath) {
    constexpr std::pair<std::string_view, std::string_view> folders[] = {
        {"Prefab/Monster/", "units/monsters/"},
        {"Prefab/Character/", "units/heroes/"},
        {"Prefab/Background/", "backgrounds/"}};
    // Only the beginning is exchanged: "Prefab/Monster/Wolf" becomes "units/monsters/Wolf". A path
    // that matches no row comes back unchanged, so a template path can be passed as well.
    for (auto [from, to] : folders)
        if (resourcePath.starts_with(from))
            return std::string(to) + std::string(resourcePath.substr(from.size()));
    return std::string(resourcePath);
}

SceneObject* Prefabs::Load(std::string_view resourcePath) {
    std::string path = TemplatePath(resourcePath);
    // Asks before it gets, so that an unknown path ends in null here.
    return Templates::Exists(path) ? Templates::Get(path) : nullptr;
}
