#pragma once

#include <string>
#include <vector>

class SceneObject;

// What the rules of a fight take for granted of units, skills and effects. A template that breaks
// one makes no error in play: its skill is never chosen, or a step never ends.
class TemplateRules {
public:
    // What is wrong in one template, each with the template's path and the object.
    static std::vector<std::string> Check(const std::string& path, const SceneObject& pref);

    // All templates of fighters, skills and effects; logs what is wrong. For the loading of the
    // game.
    static std::vector<std::string> CheckAll();
};
