#pragma once

#include <string>
#include <vector>

#include "engine/loop/Tween.h"
#include "engine/math/Color.h"
#include "engine/scene/SceneObject.h"

class Image;
class Label;

// What everybody should read across the screen, as the name of a boss: it slides in, stays for a
// breath and leaves.
class BattleBanner : public Component {
    COMPONENT(BattleBanner, Component, textName, edges, seconds)
    REQUIRED(textName)

    Ref<Label> textName;
    std::vector<Ref<Image>> edges;
    float seconds = 1.8f;

    void Show(const std::string& name, Color edge);
};
