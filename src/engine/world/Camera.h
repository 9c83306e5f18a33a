#pragma once

#include <memory>
#include <vector>

#include "engine/gfx/WorldView.h"
#include "engine/scene/SceneObject.h"

class Renderer;
class RenderTexture;

// Looks at the battlefield without perspective, along its object's own -z. The main camera is the
// first working one that draws to the screen; one that sees nothing counts only while there is no
// other.
class Camera : public Component {
    COMPONENT(Camera, Component, orthographicSize, depth, hiddenLayers, onlyLayer, seesNothing,
              colorShift, backgroundColor, viewport)

    float orthographicSize = 12;  // world units from the middle to the upper edge
    int depth = 0;                // cameras draw in this order
    std::vector<int> hiddenLayers;
    int onlyLayer = -1;                 // -1: all but the hidden ones
    bool seesNothing = false;           // only fills its picture with the background colour
    float colorShift = 0;               // pulls the colours apart towards the edges, in pixels
    Color backgroundColor{0, 0, 0, 0};  // where nothing is drawn
    Rect viewport{0, 0, 1,
                  1};  // its part of the screen or target, in fractions from the lower left
    std::shared_ptr<RenderTexture> target;  // the screen when there is none

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { ForgetPicture(); }

    WorldCamera View() const;
    Rect PixelRect() const;  // the viewport in whole pixels
    Vec2 PictureSize() const { return PixelRect().Size(); }
    // Pixels from the lower left corner of the screen or target.
    Vec2 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToGround(Vec2 pixel) const;
    bool Sees(const SceneObject& object) const;

    // Draws now, whether it works or not.
    void Render(Renderer& renderer);
    Event<> eventBeforeRender, eventAfterRender;
    static inline Event<Camera&> eventAfterAnyRender;

    // Keeps its next picture, with half the sharpness, until `ForgetPicture`. Meanwhile a camera
    // that sees nothing shows it.
    void KeepPicture() { keepsPicture = true; }
    void ForgetPicture();

    static Camera* Main();
    static const std::vector<Camera*>& Active();  // by depth
    static void RenderAll(Renderer& renderer);

private:
    void RenderIntoViewport(Renderer& renderer);
    void Place(Renderer& renderer, std::shared_ptr<RenderTexture> picture) const;

    WorldView view;
    std::shared_ptr<RenderTexture> cropped;  // its picture while the viewport is not the whole
    bool keepsPicture = false;
    static inline std::shared_ptr<RenderTexture> kept;
};
