#pragma once

#include "engine/world/Camera.h"

// For developers: letting go of the space bar saves what its camera sees, 256 pixels square, as
// "Sample/NAME.png" in the data folder. The name is that of its first active child after the first.
class CharacterIconCreator : public Component {
    COMPONENT(CharacterIconCreator, Component, characterUICamera)
    REQUIRED(characterUICamera)

    static inline Ref<CharacterIconCreator> instance;
    Ref<Camera> characterUICamera;

    void OnCreated() override { instance = this; }
    void OnFrame() override;
};
