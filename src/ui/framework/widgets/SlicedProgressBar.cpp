/*
 * Draws a progress bar from the pieces of a bordered sprite and tests pointers against the
 * sprite's alpha. Filled works out the part that fillAmount covers and Pieces lays out the sprite;
 * Draw cuts the second to the first, while Hits looks up the pixel under the pointer.
 * SlicedProgressSimple shares none of this and only sets the width of a child.
 */
#include "ui/framework/widgets/SlicedProgressBar.h"

#include <algorithm>
#include <cmath>

#include "core/log/Trace.h"

REGISTER_COMPONENT(SlicedProgressSimple)

REGISTER_COMPONENT(SlicedProgressBar)

Tween SlicedProgressBar::DOFillAmount(float endValue, float duration, ClockKind clock) {
    Ref<SlicedProgressBar> self = this;
    // The end value is clamped to 0 to 1, and the bar is the tween's target, so Tweens::Kill can
    // find it.
    return Tween::To([self] { return self->fillAmount; },
                     [self](float amount) { self->fillAmount = amount; }, Clamp01(endValue),
                     duration, clock)
        .SetTarget(this);
}

float SlicedProgressBar::pixelsPerUnit() const {
    return (Shown() ? Shown()->pixelsPerUnit : 1) * pixelsPerUnitMultiplier;
}

bool SlicedProgressBar::hasBorder() const {
    Edges border = Shown() ? Shown()->border : Edges{};
    return border.left + border.right + border.top + border.bottom > 0;
}

Rect SlicedProgressBar::Filled() const {
    Rect all = object->rect->LocalRect();
    // A bar 200 wide from x = -100, filled to .25, is 50 wide: growing right it starts at -100,
    // growing left at 50.
    float amount = fillAmount;
    Rect filled = all;
    (Upright() ? filled.height : filled.width) *= amount;
    if (fillDirection == FillDirection::Left)
        filled.x += all.width - filled.width;
    if (fillDirection == FillDirection::Down)
        filled.y += all.height - filled.height;
    return filled;
}

int SlicedProgressBar::Pieces(const Rect& frame, std::array<SpriteQuad, 9>& quads) const {
    // Needs a sprite, so callers check Shown() first.
    return Shown()->Quads(frame, quads, 1 / pixelsPerUnitMultiplier);
}

void SlicedProgressBar::Draw(UiPainter& painter) {
    const Sprite* shown = Shown();
    Color tint{color.r * brightness, color.g * brightness, color.b * brightness, color.a};
    // Without a picture the whole rectangle is drawn, whatever fillAmount says.
    if (!shown || !shown->page) {
        painter.list.Begin(nullptr, material);
        return painter.Quad(object->rect->LocalRect(), {0, 0, 1, 1}, tint);
    }
    if (fillAmount < .001f)
        return;
    std::array<SpriteQuad, 9> quads;
    Rect filled = Filled(), all = object->rect->LocalRect();
    // The pieces are laid over the filled part alone, so both ends get their borders; otherwise
    // they span the whole bar and are cut.
    if (roundEnd)
        all = filled;
    int count = Pieces(all, quads);
    // Outlines and shadows reach past the rectangle; a full bar shows them whole.
    constexpr float beyond = 1e6f;
    // Sides where the filled part meets the frame are opened. A half-full bar from 0 to 200
    // growing right is cut only at x = 100.
    Vec2 low = filled.Min(), high = filled.Max();
    if (low.x <= all.x)
        low.x -= beyond;
    if (low.y <= all.y)
        low.y -= beyond;
    if (high.x >= all.Max().x)
        high.x += beyond;
    if (high.y >= all.Max().y)
        high.y += beyond;

    painter.list.Begin(shown->page->GetTexture(), material, shown->Uv());
    for (int i = 0; i < count; ++i) {
        // Piece 4 is the middle one only in a full set of nine.
        if (count == 9 && i == 4 && !fillCenter)
            continue;
        const Rect &place = quads[size_t(i)].place, &uv = quads[size_t(i)].uv;
        Vec2 from{std::max(place.x, low.x), std::max(place.y, low.y)};
        Vec2 to{std::min(place.Max().x, high.x), std::min(place.Max().y, high.y)};
        if (from.x >= to.x || from.y >= to.y)
            continue;
        // A cut piece shows a matching cut of its picture: 30 of 40 units take .15 of a uv width
        // of .2. Empty overlaps were skipped above, so neither divisor is 0.
        Vec2 perUnit{uv.width / place.width, uv.height / place.height};
        Vec2 size = to - from, uvAt = uv.Min() + (from - place.Min()) * perUnit;
        painter.Quad({from.x, from.y, size.x, size.y},
                     {uvAt.x, uvAt.y, size.x * perUnit.x, size.y * perUnit.y}, tint);
    }
}

bool SlicedProgressBar::Hits(Vec2 local) const {
    const Sprite* shown = Shown();
    // No alpha reaches a threshold above 1, so nothing is hit.
    if (alphaHitTestMinimumThreshold > 1)
        return false;
    if (alphaHitTestMinimumThreshold <= 0 || !shown || !shown->page)
        return true;
    if (!Filled().Contains(local))
        return false;
    std::array<SpriteQuad, 9> quads;
    int count = Pieces(object->rect->LocalRect(), quads);
    for (int i = 0; i < count; ++i) {
        const Rect &place = quads[size_t(i)].place, &uv = quads[size_t(i)].uv;
        if (!place.Contains(local))
            continue;
        // All bars share this one copy, which holds the page read last; a test on another page
        // reads again. An unreadable page accepts the hit.
        static const SpritePage* readPage = nullptr;
        static std::vector<uint8_t> pixels;
        if (readPage != shown->page) {
            readPage = shown->page;
            pixels = shown->page->ReadPixels();
            if (pixels.empty())
                vn::traceError(
                    "Using alphaHitTestMinimumThreshold greater than 0 on Image whose sprite "
                    "texture cannot be read. No pixels in " +
                    shown->page->file +
                    ". Also make sure to disable sprite packing for this sprite.");
        }
        if (pixels.empty())
            return true;
        // The middle of a piece with uv .2 to .4 is .3, pixel 300 on a page 1000 wide. The clamp
        // keeps a uv of 1 inside the page. Alpha is the fourth byte, so a threshold of .5 needs
        // 128 or more.
        Vec2 at = uv.Min() + (local - place.Min()) / place.Size() * uv.Size();
        int x = std::clamp(int(at.x * shown->page->width), 0, shown->page->width - 1);
        int y = std::clamp(int(at.y * shown->page->height), 0, shown->page->height - 1);
        return pixels[size_t(y * shown->page->width + x) * 4 + 3] >=
               alphaHitTestMinimumThreshold * 255;
    }
    return false;
}

LayoutWish SlicedProgressBar::Wish(int axis) {
    const Sprite* shown = Shown();
    if (!shown)
        return {};
    float borders = axis == 0 ? shown->border.left + shown->border.right
                              : shown->border.top + shown->border.bottom;
    return {0, borders / pixelsPerUnit(), 0};
}

void SlicedProgressSimple::Init() {
    // Runs once, whether from OnCreated or the first OnLateFrame; the width measured here is kept
    // even if the object is resized later.
    if (std::exchange(init, true))
        return;
    width = object->rect->Size().x - 4;
    _fillAmount = 0;
    image->SetSizeDelta({0, image->SizeDelta().y});
}

void SlicedProgressSimple::OnLateFrame() {
    Init();
    if (fillAmount == _fillAmount)
        return;
    _fillAmount = fillAmount;
    image->SetSizeDelta({fillAmount * width, image->SizeDelta().y});
}
