#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// Keeps a button grey-blue until its badge shows, so that what can be bought stands out.
class ReadyLook : public Component {
    COMPONENT(ReadyLook, Component, dot, ready, waiting, readyInk, waitingInk)
    REQUIRED(dot, ready, waiting)

    Ref<SceneObject> dot;
    const Sprite* ready = nullptr;
    const Sprite* waiting = nullptr;
    Color readyInk = Color::Rgb(0x552604), waitingInk = Color::Rgb(0xFFF6E6);

    void OnCreated() override;
    void OnLateFrame() override;

private:
    Ref<Image> face;
    std::vector<Ref<Label>> labels;
};
