#pragma once

#include <string>

#include "engine/loop/Tween.h"
#include "engine/scene/SceneObject.h"

class CanvasGroup;
class Label;

// What everybody should read across the screen, as the name of a boss: it slides in, stays for a
// breath and leaves.
class BattleBanner : public Component {
    COMPONENT(BattleBanner, Component, textName, seconds, givesWay)
    REQUIRED(textName)

    Ref<Label> textName;
    float seconds = 1.8f;
    Ref<CanvasGroup> givesWay;  // optional: what else runs there, unseen meanwhile

    void Show(const std::string& name);

    void OnLateFrame() override;
    void OnDisabled() override;
};
