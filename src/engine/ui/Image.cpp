/*
 * Draws a texture, a sprite or plain colour into the rectangle of its object. Draw chooses the
 * source in that order of precedence, turns it into one to nine quads of place and uv, and begins
 * the painter's list with the matching texture before it adds them. For filled images each quad
 * first goes through DrawFilled, which cuts it straight or hands it on to DrawRadial. A sprite
 * without a page ends in DrawMissing instead. Shown settles which sprite counts, for the wished
 * size as well as for drawing.
 */
#include "engine/ui/Image.h"

#include <map>

#include "engine/gfx/SpriteLibrary.h"
#include "engine/text/TextDrawing.h"

REGISTER_COMPONENT(Image)

namespace {
// Keeps the frame and narrows the uv instead. A square sprite of 100 in a frame of 200 x 100 is
// wanted at (2, 1), which gives shares of (1, .5): the full width and the middle half of the
// height, starting a quarter in. The tiny minimum avoids dividing by zero for an empty frame.
SpriteQuad Covering(const Sprite& sprite, const Rect& frame) {
    Vec2 wanted{frame.width / sprite.pixels.width, frame.height / sprite.pixels.height};
    Vec2 share = wanted / std::max({wanted.x, wanted.y, 1e-6f});
    Rect uv = sprite.Uv();
    return {frame,
            {uv.x + uv.width * (1 - share.x) / 2, uv.y + uv.height * (1 - share.y) / 2,
             uv.width * share.x, uv.height * share.y}};
}
}  // namespace

void Image::SetSprite(std::string_view name) {
    sprite = name.empty() ? nullptr : SpriteLibrary::Shared().Get(name);
}

void Image::SetNativeSize() {
    if (const Sprite* shown = Shown())
        object->rect->SetSize(shown->NativeSize());
}

LayoutWish Image::Wish(int axis) {
    const Sprite* shown = Shown();
    if (!shown || !shown->page)
        return {};
    Vec2 size = shown->NativeSize();
    return {0, axis == 0 ? size.x : size.y, 0};
}

// Compares which sprite is shown, not its size, and remembers it at once, so a second call without
// a change says false.
bool Image::WishChanged() { return std::exchange(measured, Shown()) != Shown(); }

Rect Image::Frame() const {
    Rect frame = object->rect->LocalRect();
    Vec2 native = texture   ? Vec2{float(texture->Width()), float(texture->Height())}
                  : Shown() ? Shown()->NativeSize()
                            : Vec2{};
    // Plain colour has no native size and fills the whole rectangle even with keepAspect.
    if (!keepAspect || native.x <= 0 || native.y <= 0)
        return frame;
    // The tighter direction decides: a picture of 50 x 50 in 200 x 100 is scaled by min(4, 2) = 2
    // and stands 50 from the left.
    float scale = std::min(frame.width / native.x, frame.height / native.y);
    Vec2 size = native * scale;
    return {frame.x + (frame.width - size.x) / 2, frame.y + (frame.height - size.y) / 2, size.x,
            size.y};
}

void Image::Draw(UiPainter& painter) {
    // Brightness is split at 1: what exceeds it becomes glow, while Tint darkens by what is below.
    // 1.3 glows by .3 with the colour unchanged.
    painter.glow = std::max(0.f, brightness - 1);
    const Sprite* shown = Shown();
    std::array<SpriteQuad, 9> quads;
    int count = 1;
    if (texture) {
        quads[0] = {Frame(), {0, 0, 1, 1}};
        painter.list.Begin(texture, material);
    } else if (!shown) {
        quads[0] = {Frame(), {0, 0, 1, 1}};
        painter.list.Begin(nullptr, material);
    } else if (!shown->page) {
        return DrawMissing(painter);
    } else {
        if (type == ImageType::cover) {
            quads[0] = Covering(*shown, object->rect->LocalRect());
        } else if (type == ImageType::simple && shown->border.Any()) {
            // The sprite is shared and const, so the borders are cleared on a copy; without them
            // it is stretched as a whole.
            Sprite whole = *shown;
            whole.border = {};
            count = whole.Quads(Frame(), quads);
        } else {
            count = shown->Quads(Frame(), quads, borderScale);
        }
        painter.list.Begin(shown->page->GetTexture(), material, shown->Uv());
    }
    for (int i = 0; i < count; ++i) {
        // A fill of 1 or more needs no cutting and takes the ordinary way.
        if (type == ImageType::filled && fillAmount < 1)
            DrawFilled(painter, quads[size_t(i)]);
        else
            painter.Quad(quads[size_t(i)].place, quads[size_t(i)].uv, Tint());
    }
}

void Image::DrawFilled(UiPainter& painter, SpriteQuad quad) const {
    if (fillAmount <= 0)
        return;
    if (fillMethod != FillMethod::horizontal && fillMethod != FillMethod::vertical)
        return DrawRadial(painter, quad);

    // Cuts one direction of a piece and of what it shows.
    auto cut = [this](float frameStart, float frameLength, float& start, float& length, float& uv,
                      float& uvLength) {
        float low = start, high = start + length;
        if (fillOrigin == 0)
            high = std::min(high, frameStart + frameLength * fillAmount);
        else
            low = std::max(low, frameStart + frameLength * (1 - fillAmount));
        // The uv is cut in the same proportion as the place. With a frame and piece from 0 to 100,
        // uv from 0 to 1, a fill of .25 and an origin other than 0, low becomes 75, uv .75 and
        // both lengths a quarter.
        float perUnit = length > 0 ? uvLength / length : 0;
        uv += (low - start) * perUnit;
        start = low;
        length = std::max(high - low, 0.f);
        uvLength = length * perUnit;
    };
    // Cuts are measured on the whole frame, not on the piece, so the parts of a sliced sprite end
    // at one common edge. Parts beyond it get length 0 and are left out.
    Rect frame = Frame();
    if (fillMethod == FillMethod::horizontal)
        cut(frame.x, frame.width, quad.place.x, quad.place.width, quad.uv.x, quad.uv.width);
    else
        cut(frame.y, frame.height, quad.place.y, quad.place.height, quad.uv.y, quad.uv.height);
    if (quad.place.width > 0 && quad.place.height > 0)
        painter.Quad(quad.place, quad.uv, Tint());
}

// Builds the visible part as a polygon: the centre of the sweep, then the points on the edge of
// the square in order of their angle.
void Image::DrawRadial(UiPainter& painter, const SpriteQuad& quad) const {
    // In a square from 0 to 1, angles in quarter turns from the right against the clock.
    struct Sweep {
        Vec2 center;
        float first, last;  // against the clock
    };
    static constexpr Vec2 corners[] = {{1, 1}, {0, 1}, {0, 0}, {1, 0}};
    Sweep sweep{{.5f, .5f}, 0, 4};
    // Keeps the index within the four entries of the tables below.
    int origin = fillOrigin & 3;
    if (fillMethod == FillMethod::radial90) {
        constexpr Sweep quarter[] = {
            {{0, 0}, 0, 1}, {{0, 1}, 3, 4}, {{1, 1}, 2, 3}, {{1, 0}, 1, 2}};
        sweep = quarter[origin];
    } else if (fillMethod == FillMethod::radial180) {
        constexpr Sweep half[] = {
            {{.5f, 0}, 0, 2}, {{0, .5f}, 3, 5}, {{.5f, 1}, 2, 4}, {{1, .5f}, 1, 3}};
        sweep = half[origin];
    } else {
        constexpr float start[] = {3, 0, 1, 2};
        sweep.first = start[origin];
        sweep.last = sweep.first + 4;
    }
    // Clockwise fills hold the last angle and move the first one back. Radial 360 from the bottom
    // sweeps 3 to 7; a fill of .25 leaves 6 to 7, the quarter from left to bottom.
    float span = (sweep.last - sweep.first) * fillAmount;
    if (fillClockwise)
        sweep.first = sweep.last - span;
    else
        sweep.last = sweep.first + span;

    // Where a line of sight from the centre leaves the square.
    auto rim = [&](float quarters) {
        Vec2 way{std::cos(quarters * Pi / 2), std::sin(quarters * Pi / 2)};
        auto reach = [](float from, float step) {
            // Length of the way to the wall in one direction. A line that runs along an axis never
            // meets the walls beside it, so the huge value leaves the choice to the other
            // direction.
            return step > 1e-6f ? (1 - from) / step : step < -1e-6f ? -from / step : 1e9f;
        };
        return sweep.center +
               way * std::min(reach(sweep.center.x, way.x), reach(sweep.center.y, way.y));
    };
    std::vector<std::pair<float, Vec2>> rimPoints{{sweep.first, rim(sweep.first)},
                                                  {sweep.last, rim(sweep.last)}};
    for (Vec2 corner : corners) {
        Vec2 way = corner - sweep.center;
        // The centre of a quarter sweep is itself a corner and has no angle.
        if (way.Length() < 1e-3f)
            continue;
        float angle = std::atan2(way.y, way.x) / (Pi / 2);
        // atan2 gives -2 to 2 quarter turns, while sweeps reach up to 7, so whole turns are added
        // first. In a sweep from 6 to 7 the lower left corner goes from -1.5 to 6.5 and counts.
        // Corners exactly at either end are left out, since the rim points already stand there.
        while (angle <= sweep.first)
            angle += 4;
        if (angle < sweep.last)
            rimPoints.push_back({angle, corner});
    }
    std::sort(rimPoints.begin(), rimPoints.end(),
              [](const auto& a, const auto& b) { return a.first < b.first; });

    std::vector<Vec2> places, uvs;
    auto add = [&](Vec2 at) {
        places.push_back(quad.place.Min() + quad.place.Size() * at);
        uvs.push_back(quad.uv.Min() + quad.uv.Size() * at);
    };
    add(sweep.center);
    for (const auto& [angle, point] : rimPoints)
        add(point);
    painter.Polygon(places, uvs, Tint());
}

void Image::DrawMissing(UiPainter& painter) const {
    Rect frame = Frame();
    painter.list.Begin(nullptr);
    painter.Quad(frame, {0, 0, 1, 1}, Color::Rgb(0xB53D7A, .6f));

    // Kept between frames by the address of the sprite, so each missing one has its own layout.
    static std::map<const Sprite*, TextLayout> names;
    TextLayout& name = names[Shown()];
    TypeStyle style;
    style.autoSize = true;
    style.minSize = 6;
    style.maxSize = 16;
    style.richText = false;
    style.align = TextAlign::center;
    name.Set(Shown()->name, style);
    name.Fit(frame.Size());
    // Moves the origin to the corner of the frame along the painter's own axes, so that the name
    // follows its rotation and scale.
    Affine place = painter.place;
    place.origin += place.x * frame.x + place.y * frame.y;
    DrawLetters(painter.list, name, Color{1, 1, 1, painter.alpha}, {}, place);
}
