#pragma once

#include "engine/base/Bounded.h"
#include "engine/gfx/Sprite.h"
#include "engine/loop/Tween.h"
#include "engine/ui/Graphic.h"

// A bar that fills up. However long it is and however full, its round ends keep their shape.
class SlicedProgressBar : public Graphic {
    COMPONENT(SlicedProgressBar, Graphic, sprite, fillDirection, fillAmount, fillCenter,
              pixelsPerUnitMultiplier, overrideSprite, alphaHitTestMinimumThreshold, roundEnd)
    ENUM_MEMBER(FillDirection, Right, Left, Up, Down)

    struct Share {
        static constexpr float low = 0, high = 1;
    };
    struct AboveZero {
        static constexpr float low = .01f, high = INFINITY;
    };

    const Sprite* sprite = nullptr;
    FillDirection fillDirection = FillDirection::Right;  // the way it grows
    Bounded<Share> fillAmount = 1;
    bool fillCenter = true;
    Bounded<AboveZero> pixelsPerUnitMultiplier = 1;  // 2 halves the borders
    const Sprite* overrideSprite = nullptr;
    // Above 0, only what is filled and at least this opaque takes pointers.
    float alphaHitTestMinimumThreshold = 0;
    bool roundEnd = false;  // the end that moves is round too, instead of cut off

    float pixelsPerUnit() const;  // of its sprite, to one canvas unit
    Tween DOFillAmount(float endValue, float duration, ClockKind clock = ClockKind::real);

    void Draw(UiPainter& painter) override;
    bool Hits(Vec2 local) const override;
    LayoutWish Wish(int axis) override;

    // --- no caller in the game yet
    bool hasBorder() const;

private:
    const Sprite* Shown() const { return overrideSprite ? overrideSprite : sprite; }
    bool Upright() const { return fillDirection >= FillDirection::Up; }
    // What is filled, as the part of the rectangle from its lower left corner.
    Rect Filled() const;
    int Pieces(const Rect& frame, std::array<SpriteQuad, 9>& quads) const;
};

// A simpler one: stretches a child within its own width.
class SlicedProgressSimple : public Component {
    COMPONENT(SlicedProgressSimple, Component, image, fillAmount)
    REQUIRED(image)

    Ref<RectTransform> image;
    float fillAmount = 0;

    void OnCreated() override { Init(); }
    void OnLateFrame() override;

private:
    void Init();

    float _fillAmount = 0, width = 0;
    bool init = false;
};
