#pragma once

#include "engine/gfx/Sprite.h"
#include "engine/math/Rect.h"
#include "engine/world/Drawable.h"

// A flat picture in the world, in the x-y plane of its object. Figures and scenery in front of it
// hide it. Its material knows flash, grey, multiply, alpha and blur, "_MainTex_Offset" shifts the
// picture round and round, and "_MainTex" stands in for it.
class SpriteRenderer : public Drawable {
    COMPONENT(SpriteRenderer, Drawable, sprite, color, pixelsPerUnit, pivot, flipX, flipY,
              sortingOrder, shader)

    const Sprite* sprite = nullptr;
    std::shared_ptr<Texture> texture;  // shown whole in its place, such as what a camera sees
    Color color;
    float pixelsPerUnit = 100;
    Vec2 pivot{.5f, .5f};
    bool flipX = false, flipY = false;
    int sortingOrder = 0;  // a higher one is drawn later; among equals the nearer one
    std::string shader;    // of its first material, such as "UI/Hologram"; empty: the plain one

    Rect LocalRect() const;  // in its object's units; of no size without a picture

    void OnCreated() override;
    void Draw(WorldView& view, const Camera& camera) override;
};
