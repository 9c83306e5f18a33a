#pragma once

#include <string>
#include <string_view>

class SceneObject;

// Tables and code name what they need by resource path ("Prefab/Monster/Wolf"); this is where it
// lies among the templates.
class Prefabs {
public:
    static std::string TemplatePath(std::string_view resourcePath);
    // Null when there is no such template.
    static SceneObject* Load(std::string_view resourcePath);
};
