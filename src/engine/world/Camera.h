#pragma once

#include <memory>
#include <vector>

#include "engine/gfx/WorldView.h"
#include "engine/scene/SceneObject.h"

class Renderer;
class RenderTexture;

// Looks at the battlefield without perspective, along its object's own -z. The main camera is the
// first working one that draws to the screen.
class Camera : public Component {
    COMPONENT(Camera, Component, orthographicSize, depth, hiddenLayers, onlyLayer, colorShift)

    float orthographicSize = 12;  // world units from the middle to the upper edge
    int depth = 0;                // cameras draw in this order
    std::vector<int> hiddenLayers;
    int onlyLayer = -1;                     // -1: all but the hidden ones
    float colorShift = 0;                   // pulls the colours apart towards the edges, in pixels
    std::shared_ptr<RenderTexture> target;  // the screen when there is none

    void OnEnabled() override;
    void OnDisabled() override;

    WorldCamera View() const;
    Vec2 PictureSize() const;
    // Pixels from the lower left corner of its picture.
    Vec2 WorldToScreen(Vec3 world) const { return View().ToScreen(world, PictureSize()); }
    Vec3 ScreenToGround(Vec2 pixel) const { return View().ToGround(pixel, PictureSize()); }
    bool Sees(const SceneObject& object) const;

    // Draws now, whether it works or not.
    void Render(Renderer& renderer);
    Event<> eventBeforeRender, eventAfterRender;

    static Camera* Main();
    static const std::vector<Camera*>& Active();  // by depth
    static void RenderAll(Renderer& renderer);

private:
    WorldView view;
};
