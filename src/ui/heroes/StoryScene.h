#pragma once

#include "engine/scene/Component.h"

// Marks the object on which a story would be told.
class StoryScene : public Component {
    COMPONENT(StoryScene, Component)

    static inline Ref<StoryScene> Instance;

    void OnCreated() override { Instance = this; }
};
