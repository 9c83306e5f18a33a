#pragma once

#include <functional>

#include "engine/gfx/UiDrawList.h"
#include "engine/scene/SceneObject.h"

// Overlay canvases lie over everything; those of a camera lie below them, over the world.
ENUM(RenderMode, overlay, camera)

// Where an interface begins. A root canvas fills the screen: world positions below it are screen
// pixels, sizes are canvas units. One inside another may be sorted apart from it.
class Canvas : public Component {
    COMPONENT(Canvas, Component, renderMode, overrideSorting, sortingOrder, receivesPointers)

    RenderMode renderMode = RenderMode::overlay;
    bool overrideSorting = false;  // of a nested canvas; a root always counts
    int sortingOrder = 0;          // higher ones cover lower ones
    bool receivesPointers = true;

    bool IsRoot() const;
    Canvas& Root() const;
    float ScaleFactor() const;  // screen pixels of a canvas unit
    void FitToScreen();

    // Everything there is to see, from back to front.
    static void DrawAll(UiDrawList& list);

    // The uppermost object under a screen point that takes pointers, or none.
    static SceneObject* Hit(Vec2 pixel);
    // All of them, from the front to the back.
    static std::vector<SceneObject*> HitAll(Vec2 pixel);

    void OnCreated() override { FitToScreen(); }
    void OnEnabled() override;
    void OnDisabled() override;
};
