#pragma once

#include <string>

#include "engine/loop/Tween.h"
#include "engine/scene/SceneObject.h"

class Label;

// What everybody should read across the screen, as the name of a boss: it slides in, stays for a
// breath and leaves.
class BattleBanner : public Component {
    COMPONENT(BattleBanner, Component, textName, seconds)
    REQUIRED(textName)

    Ref<Label> textName;
    float seconds = 1.8f;

    void Show(const std::string& name);
};
