/*
 * Turns sprites, ribbons, bars and numbers into one flat list of coloured triangles. Face stores
 * the camera's axes, and shapes that turn to the camera are laid out along them when they are
 * added, so it has to run first. Each shape ends in the Quad that takes four corners, the one
 * place that appends vertices. AddTo later flattens the list onto the same stored axes and hands
 * it to an interface; the list grows until Clear.
 */
#include "engine/gfx/EffectBatch.h"

#include <numeric>

#include "engine/gfx/EffectShapes.h"
#include "engine/gfx/UiDrawList.h"

void EffectBatch::Face(const WorldCamera& camera) {
    right = camera.Right();
    up = camera.Up();
    forward = camera.Forward();
}

// uv comes in as 0 to 1 inside the shape and leaves as a place in the shared texture. Colours are
// clamped before the cast, so a tint above 1 becomes 255 instead of overflowing the byte.
void EffectBatch::Quad(const Corner (&corners)[4], EffectShape shape, float glow) {
    Vertex quad[4];
    for (int i = 0; i < 4; i++) {
        const Corner& corner = corners[i];
        Vec2 uv = EffectShapes::Place(shape, corner.uv);
        auto byte = [](float v) { return uint8_t(Clamp01(v) * 255); };
        quad[i] = {
            {corner.position.x, corner.position.y, corner.position.z},
            {uv.x, uv.y},
            {byte(corner.color.x), byte(corner.color.y), byte(corner.color.z), byte(corner.alpha)},
            glow};
    }
    // The triangles share the diagonal from corner 0 to corner 2, so a quad adds six vertices.
    for (int i : {0, 1, 2, 0, 2, 3})
        vertices.push_back(quad[i]);
}

void EffectBatch::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const EffectPaint& paint) {
    // Swaps v alone: the picture flips while the corners keep their places.
    float low = paint.upsideDown ? 1 : 0, high = 1 - low;
    Quad({{a, {0, low}, paint.color, paint.alpha},
          {b, {1, low}, paint.color, paint.alpha},
          {c, {1, high}, paint.color, paint.alpha},
          {d, {0, high}, paint.color, paint.alpha}},
         paint.shape, paint.glow);
}

void EffectBatch::Sprite(Vec3 center, float width, float height, float turn,
                         const EffectPaint& paint) {
    float c = std::cos(turn * DegreesToRadians), s = std::sin(turn * DegreesToRadians);
    // Half axes, turned counter-clockwise as the camera sees it: a turn of 90 lays x along up and
    // y along minus right.
    Vec3 x = (right * c + up * s) * (width / 2), y = (up * c - right * s) * (height / 2);
    Quad(center - x - y, center + x - y, center + x + y, center - x + y, paint);
}

void EffectBatch::OnGround(Vec3 center, float radius, float turn, const EffectPaint& paint,
                           float squash) {
    float c = std::cos(turn * DegreesToRadians), s = std::sin(turn * DegreesToRadians);
    // At turn 0 the shape's right is +x and its top is -z. A negative radius with squash -1
    // mirrors x alone, as the two signs cancel in y.
    Vec3 x{c * radius, 0, s * radius}, y{s * radius * squash, 0, -c * radius * squash};
    Quad(center - x - y, center + x - y, center + x + y, center - x + y, paint);
}

void EffectBatch::Ribbon(std::span<const Vec3> points, std::span<const float> widths,
                         RibbonEnd tail, RibbonEnd head, EffectShape shape, float glow) {
    if (points.size() < 2 || widths.size() < points.size())
        return;
    size_t last = points.size() - 1;
    auto sideAt = [&](size_t i) {
        // Runs from the neighbour before to the neighbour after; at either end, over the single
        // segment there.
        Vec3 along = points[std::min(i + 1, last)] - points[i ? i - 1 : 0];
        return Cross(along, forward).Normalized() * (widths[i] / 2);
    };
    Vec3 side = sideAt(0);
    for (size_t i = 0; i < last; i++) {
        // Adjoining quads share this edge, so the band has no gaps at bends. u counts points, not
        // distance: of 5 points the second is at .25.
        Vec3 next = sideAt(i + 1);
        float from = float(i) / last, to = float(i + 1) / last;
        Vec3 fromColor = Lerp(tail.color, head.color, from),
             toColor = Lerp(tail.color, head.color, to);
        float fromAlpha = Lerp(tail.alpha, head.alpha, from),
              toAlpha = Lerp(tail.alpha, head.alpha, to);
        Quad({{points[i] - side, {from, 0}, fromColor, fromAlpha},
              {points[i + 1] - next, {to, 0}, toColor, toAlpha},
              {points[i + 1] + next, {to, 1}, toColor, toAlpha},
              {points[i] + side, {from, 1}, fromColor, fromAlpha}},
             shape, glow);
        side = next;
    }
}

void EffectBatch::Bar(Vec3 center, float width, float height, float filled, Vec3 color) {
    auto strip = [&](Vec3 middle, float from, float to, float high, Vec3 paint, float alpha) {
        Vec3 left = middle + right * from, end = middle + right * to, half = up * (high / 2);
        Quad(left - half, end - half, end + half, left + half,
             {EffectShape::solid, paint, alpha, 0});
    };
    // Measured from the centre: width 2 filled to .25 ends at -.5, half a unit from the left edge
    // at -1.
    float end = width * (Clamp01(filled) - .5f);
    // Backing, then filling, then a pale stripe in its upper half. All have glow 0 and cover, so
    // the order counts.
    strip(center, -width / 2 - .05f, width / 2 + .05f, height + .10f, {.10f, .07f, .16f}, .85f);
    strip(center, -width / 2, end, height, color, 1);
    strip(center + up * (height * .22f), -width / 2, end, height * .35f,
          Lerp(color, {1, 1, 1}, .4f), 1);
}

void EffectBatch::Number(Vec3 center, std::string_view text, float height, Vec3 color,
                         float alpha) {
    float step = height * .62f;
    // The size becomes a float before 1 is taken off, so empty text cannot wrap round. Three signs
    // start one step left of the centre.
    Vec3 place = center - right * (step * (float(text.size()) - 1) / 2);
    for (char sign : text) {
        int shape = sign >= '0' && sign <= '9' ? int(EffectShape::digit0) + sign - '0'
                    : sign == '+'              ? int(EffectShape::digitPlus)
                    : sign == '!'              ? int(EffectShape::digitBang)
                    : sign == '-'              ? int(EffectShape::digitMinus)
                    : sign == 'K'              ? int(EffectShape::digitK)
                                               : -1;
        Vec3 x = right * (height * .6f), y = up * (height * .6f);
        if (shape >= 0)
            Quad(place - x - y, place + x - y, place + x + y, place - x + y,
                 {EffectShape(shape), color, alpha, -1});
        // A sign without a shape draws nothing but still takes up its space.
        place += right * step;
    }
}

void EffectBatch::AddTo(UiDrawList& list, const Affine& toPixels) const {
    static const auto material = std::make_shared<Material>("UI/Particle");
    std::vector<UiVertex> corners;
    corners.reserve(vertices.size());
    for (const Vertex& vertex : vertices) {
        Vec3 place{vertex.position[0], vertex.position[1], vertex.position[2]};
        UiVertex& corner = corners.emplace_back();
        // Depth along forward is dropped here, and only the place along right and up reaches the
        // screen.
        Vec3 pixel = toPixels.Point({Dot(place, right), Dot(place, up), 0});
        corner.position = {pixel.x, pixel.y};
        corner.uv = {vertex.uv[0], vertex.uv[1]};
        corner.color = {vertex.color[0], vertex.color[1], vertex.color[2], vertex.color[3]};
        // An unsigned byte cannot hold the negative glow that marks a digit, so the second byte
        // carries that mark.
        corner.style = {ByteColor::Byte(vertex.glow), uint8_t(vertex.glow < 0 ? 255 : 0), 0, 0};
    }
    std::vector<uint32_t> order(corners.size());
    // The vertices already form whole triangles, so the indices just count up.
    std::iota(order.begin(), order.end(), 0);
    list.Begin(nullptr, material);
    list.Triangles(corners, order);
}

// Corners 0 and 2 of each quad come twice, as they do in the list.
std::vector<Vec3> EffectBatch::Places() const {
    std::vector<Vec3> places;
    for (const Vertex& vertex : vertices)
        places.push_back({vertex.position[0], vertex.position[1], vertex.position[2]});
    return places;
}
