#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// When the game starts, wakes every frame and popup once, and every page behind their tabs. From
// then on they listen to the player's record and light their red dots, although they are closed.
class ScreenWaker : public Component {
    COMPONENT(ScreenWaker, Component, groups)
    REQUIRED(groups)

    std::vector<Ref<SceneObject>> groups;  // their children are the screens

    static void Wake(SceneObject& screen);

    void OnCreated() override;

private:
    void WakeAll();
};
