#pragma once
// TEMP
#include <string>
#include "engine/scene/SceneObject.h"
struct Tooltips {
    static void ShowTooltipBubble(const std::string&, Vec3, float = 2) {}
    static void ShowChangeStatTooltipBubble(const std::string&, Vec3, float, SceneObject*) {}
    static void ShowChangeSkillStatTooltipBubble(const std::string&, Vec3, float) {}
};
