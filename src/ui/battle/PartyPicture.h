#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Has the diorama beside it show the party of the running stage.
class PartyPicture : public Component {
    COMPONENT(PartyPicture, Component, clip, gap)

    std::string clip = "cheer";  // what all of them do
    float gap = 1.5f;            // world units from one to the next

    void OnEnabled() override;
};
