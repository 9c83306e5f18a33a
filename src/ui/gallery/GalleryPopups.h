#pragma once

#include "engine/scene/SceneObject.h"

// The gallery's buttons that open popups and tell things.
class GalleryPopups : public Component {
    COMPONENT(GalleryPopups, Component)

    void OnCreated() override;
};
