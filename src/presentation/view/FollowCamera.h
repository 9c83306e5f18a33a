#pragma once

#include "engine/math/Vec.h"
#include "engine/scene/Component.h"

class Camera;

// Pans a camera while a finger is held away from where it pressed: the farther, the faster.
class FollowCamera : public Component {
    COMPONENT(FollowCamera, Component)

    static inline float CAMERA_SCROLL_SENSITIVITY_MULTIFLIER = 0.1f;
    float MINIMUM_SCROLL_START_DRAG_DISTANCE_THRESHOLD = 0;  // a millimetre in pixels
    Vec2 mouseDownPos;
    bool drag = false;
    Ref<Camera> cam;

    void OnFirstRun() override;
    void OnFrame() override;
};
