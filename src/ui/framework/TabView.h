#pragma once

#include "engine/ui/Button.h"

// Six pages, one at a time; a tap on the button of the open one closes it.
class TabView : public Component {
    COMPONENT(TabView, Component, buttons, views)
    REQUIRED(buttons, views)
    static constexpr int numItems = 6;

    std::vector<Ref<Button>> buttons;
    std::vector<Ref<SceneObject>> views;  // children of one parent
    int currentIdx = -1;

    void SetCurrent(int idx);

    void OnCreated() override;
};

// Hides some objects, and then its own, a while after it appeared.
class TimeDisabler : public Component {
    COMPONENT(TimeDisabler, Component, time, components)

    float time = 0;  // real seconds
    std::vector<Ref<SceneObject>> components;
    float remainTime = 0;

    void OnEnabled() override { remainTime = time; }
    void OnFrame() override;
};
