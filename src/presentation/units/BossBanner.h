#pragma once

#include <string>

#include "engine/loop/Tween.h"
#include "engine/scene/SceneObject.h"

class Label;

// The name of a boss across the screen: it slides in, stays for a breath and leaves.
class BossBanner : public Component {
    COMPONENT(BossBanner, Component, textName, seconds)
    REQUIRED(textName)

    Ref<Label> textName;
    float seconds = 1.8f;

    void Show(const std::string& name);
};
