#pragma once

#include <algorithm>

#include "engine/gfx/Sprite.h"
#include "engine/ui/Graphic.h"

// Simple stretches the whole sprite; sliced keeps its borders; filled shows a part of it; cover
// fills the rectangle without distortion and cuts off what is too much.
ENUM(ImageType, simple, sliced, filled, cover)
ENUM(FillMethod, horizontal, vertical, radial90, radial180, radial360)

// A picture from the sprite library, or a texture of its own, or plain colour without either.
class Image : public Graphic {
    COMPONENT(Image, Graphic, sprite, type, borderScale, keepAspect, fillAmount, fillMethod,
              fillOrigin, fillClockwise)

    const Sprite* sprite = nullptr;
    const Sprite* overrideSprite = nullptr;  // shown in its place while set
    std::shared_ptr<Texture> texture;  // shown whole in place of both, such as a live portrait

    ImageType type = ImageType::sliced;
    float borderScale = 1;
    bool keepAspect = false;

    float fillAmount = 1;
    FillMethod fillMethod = FillMethod::horizontal;
    // Horizontal: left 0, right 1. Vertical: bottom 0, top 1. Radial 90: corners from the lower
    // left one clockwise. Radial 180: bottom, left, top, right. Radial 360: bottom, right, top,
    // left.
    int fillOrigin = 0;
    bool fillClockwise = true;

    // By path or name; a missing one shows as a named box. An empty name shows plain colour.
    void SetSprite(std::string_view name);
    void SetNativeSize();

    void Draw(UiPainter& painter) override;
    LayoutWish Wish(int axis) override;
    bool WishChanged() override;

private:
    const Sprite* Shown() const { return overrideSprite ? overrideSprite : sprite; }
    Color Tint() const {
        float dim = std::min(brightness, 1.f);
        return {color.r * dim, color.g * dim, color.b * dim, color.a};
    }
    Rect Frame() const;
    void DrawFilled(UiPainter& painter, SpriteQuad quad) const;
    void DrawRadial(UiPainter& painter, const SpriteQuad& quad) const;
    void DrawMissing(UiPainter& painter) const;

    const Sprite* measured = nullptr;
};
