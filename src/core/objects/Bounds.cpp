/*
 * Finds boxes along the world's axes around scene objects and turns boxes into line ends for their
 * edges. A single object's box mostly comes from its local one, whose corners are moved into the
 * world and boxed again; trees and lists then join such boxes one by one. The choice to leave out
 * empty boxes is handed down the recursion, and each parent applies it to what its children
 * return.
 */
#include "core/objects/Bounds.h"

#include <algorithm>
#include <array>

#include "core/math/Maths.h"
#include "engine/figure/Figure.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/FigureRenderer.h"
#include "engine/world/SpriteRenderer.h"

namespace vn {

static Bounds Between(Vec3 low, Vec3 high) { return {(low + high) * 0.5f, (high - low) * 0.5f}; }

static Bounds Union(const Bounds& a, const Bounds& b) {
    auto smaller = [](float x, float y) { return std::min(x, y); };
    auto larger = [](float x, float y) { return std::max(x, y); };
    return Between(eachAxis(smaller, a.Min(), b.Min()), eachAxis(larger, a.Max(), b.Max()));
}

// Tests the whole diagonal, so a box is empty when that is shorter than about 0.00001; a flat box
// with some width is not.
static bool IsEmpty(const Bounds& bounds) {
    return (bounds.extents * 2).SquaredLength() < 9.9999994e-11f;
}

// Entries 0 to 3 go round the face at low z, 4 to 7 round the other in the same order, so i and i
// + 4 differ only in z. Edges relies on this.
static std::array<Vec3, 8> Corners(const Bounds& bounds) {
    Vec3 low = bounds.Min(), high = bounds.Max();
    return {low,
            {high.x, low.y, low.z},
            {high.x, high.y, low.z},
            {low.x, high.y, low.z},
            {low.x, low.y, high.z},
            {high.x, low.y, high.z},
            high,
            {low.x, high.y, high.z}};
}

template <class Points>
static Bounds Around(const Points& points) {
    // Starting from the first point keeps the origin out of the box, but needs a list that is not
    // empty.
    Bounds bounds{points[0], {}};
    for (Vec3 point : points)
        bounds = Union(bounds, {point, {}});
    return bounds;
}

Bounds GetLocalBounds(const SceneObject& object) {
    if (auto* sprite = object.GetComponent<SpriteRenderer>(); sprite || object.rect) {
        Rect rect = object.rect ? object.rect->LocalRect() : sprite->LocalRect();
        Vec2 center = rect.Center();
        return {{center.x, center.y, 0}, {rect.width / 2, rect.height / 2, 0}};
    }
    if (auto* renderer = object.GetComponent<FigureRenderer>()) {
        const Figure& figure = renderer->GetFigure();
        // The figure stands on its origin: height 2 gives a centre at y = 1 and a span from 0 to
        // 2.
        return {{0, figure.height / 2, 0}, {figure.radius, figure.height / 2, figure.radius}};
    }
    return {};
}

Bounds GetWorldBounds(const SceneObject& object, bool exceptEmpty) {
    if (object.rect) {
        std::array<Vec3, 4> corners;
        for (int i = 0; i < 4; i++)
            corners[size_t(i)] = object.rect->WorldCorner(i);
        return Around(corners);
    }
    Bounds local = GetLocalBounds(object);
    if (IsEmpty(local)) {
        // Effects, trails and places have no box of their own axes.
        auto* drawn = object.GetComponent<Drawable>();
        if (auto outline = drawn ? drawn->Outline() : std::vector<Vec3>(); !outline.empty())
            return Around(outline);
        return {exceptEmpty ? Vec3() : object.Position(), {}};
    }
    // Once the object is turned, any of the eight may lie outermost, so moving just the lowest and
    // highest would not do.
    std::array<Vec3, 8> corners = Corners(local);
    for (Vec3& corner : corners)
        corner = object.TransformPoint(corner);
    return Around(corners);
}

Bounds GetWorldBoundsChildrenAndSelf(const SceneObject& object,
                                     const std::function<bool(const SceneObject&)>& exceptPredicate,
                                     bool exceptInactive, bool exceptEmpty) {
    // Returns before the children are visited, so the whole branch is left out.
    if (exceptPredicate && exceptPredicate(object))
        return {};
    Bounds place{object.Position(), {}};
    if (exceptInactive && !object.ActiveInHierarchy())
        return place;
    Bounds bounds = GetWorldBounds(object, exceptEmpty);
    // An empty box may lie at the world's origin here, so the object's position replaces it before
    // the children are joined.
    if (exceptEmpty && IsEmpty(bounds))
        bounds = place;
    for (const SceneObject* child : object.Children()) {
        Bounds inner =
            GetWorldBoundsChildrenAndSelf(*child, exceptPredicate, exceptInactive, exceptEmpty);
        if (!exceptEmpty || !IsEmpty(inner))
            bounds = Union(bounds, inner);
    }
    return bounds;
}

Bounds CalcBounds(const std::vector<SceneObject*>& objects, bool exceptInactive, bool exceptEmpty) {
    Bounds bounds;
    for (size_t i = 0; i < objects.size(); i++) {
        Bounds next =
            GetWorldBoundsChildrenAndSelf(*objects[i], nullptr, exceptInactive, exceptEmpty);
        // The first box is taken as it is, so the starting value never widens the result.
        bounds = i == 0 ? next : Union(bounds, next);
    }
    return bounds;
}

bool SupportsRectLayout(const SceneObject* object) {
    return object && object->rect && object->Parent() && object->Parent()->rect;
}

static std::vector<Vec3> Edges(const std::array<Vec3, 8>& corners) {
    std::vector<Vec3> points;
    auto edge = [&](size_t from, size_t to) {
        points.push_back(corners[from]);
        points.push_back(corners[to]);
    };
    // At i = 3 the remainder leads back to the first corner and closes the ring: 3 to 0, then 7 to
    // 4.
    for (size_t face : {0, 4})
        for (size_t i = 0; i < 4; i++)
            edge(face + i, face + (i + 1) % 4);
    for (size_t i = 0; i < 4; i++)
        edge(i, i + 4);
    return points;
}

std::vector<Vec3> WorldBoundsToWorldPoints(const Bounds& bounds) { return Edges(Corners(bounds)); }

std::vector<Vec3> LocalBoundsToWorldPoints(const SceneObject& object, const Bounds& bounds) {
    // The moved corners are not boxed again, so the edges keep the object's rotation.
    std::array<Vec3, 8> corners = Corners(bounds);
    for (Vec3& corner : corners)
        corner = object.TransformPoint(corner);
    return Edges(corners);
}

}  // namespace vn
