#pragma once

#include <vector>

#include "engine/world/Camera.h"

// Crops the picture of cameras to the shape that the safe area had when it woke, and fills the rest
// of the screen with one colour.
class SafeAreaCamera : public Component {
    COMPONENT(SafeAreaCamera, Component, forceRatioOnAwake, listenForWindowChanges,
              createCameraForLetterBoxRendering, findCamerasAutomatically, letterBoxCameraColor,
              cameras)

    struct CameraRatio {
        FIELDS(CameraRatio, camera, anchor)
        Ref<Camera> camera;
        Vec2 anchor{.5f, .5f};  // where the picture lies in the room that is left, from 0 to 1
        Rect originViewPort{0, 0, 1, 1};
    };

    Rect safeArea;
    Vec2 ratio;
    bool forceRatioOnAwake = true, listenForWindowChanges = false;
    bool createCameraForLetterBoxRendering = true, findCamerasAutomatically = true;
    Color letterBoxCameraColor{0, 0, 0, 1};
    std::vector<CameraRatio> cameras;
    Ref<Camera> letterBoxCamera;

    void FindAllCamerasInScene();
    void ValidateCameraArray();  // drops those that are gone
    void CalculateAndSetAllCameraRatios();
    CameraRatio* GetCameraRatioByCamera(const Camera* camera);

    void OnCreated() override;
    void OnFrame() override;

    // --- no caller in the game yet
    void SetCameraAnchor(const Camera* camera, Vec2 anchor);
    const std::vector<CameraRatio>& GetCameras() const { return cameras; }

private:
    void CreateLetterBoxCamera();
};
