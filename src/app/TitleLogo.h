#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// The game's name as toy letters, its children: they may fall into their places one after another,
// and a wave runs through them now and then.
class TitleLogo : public Component {
    COMPONENT(TitleLogo, Component, fallsIn)

    bool fallsIn = false;

    void OnCreated() override;
    void OnFrame() override;

private:
    std::vector<Vec2> places;
    float time = 0;
};
