/*
 * Works out where a rectangle lies from its anchors, pivot, offset and size delta, and keeps the
 * scene object's local position in step. Setters change these fields and, where size or corners
 * may be affected, call Refresh, which goes on to the children. FollowObject goes the other way
 * and turns a position set on the object into an anchored one; the placing flag keeps the two from
 * answering each other. Layout code comes in through PlaceAlong and SetSize, and reads the
 * object's components through Parts.
 */
#include "engine/ui/RectTransform.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Selectable.h"

REGISTER_COMPONENT(RectTransform)

namespace {
Vec2 ParentSize(const SceneObject& object) {
    // Without a parent rectangle the size is zero, so anchors add nothing and sizeDelta alone is
    // the size.
    return object.Parent() && object.Parent()->rect ? object.Parent()->rect->Size() : Vec2{};
}
Vec2 ParentCorner(const SceneObject& object) {
    return object.Parent() && object.Parent()->rect ? object.Parent()->rect->LocalRect().Min()
                                                    : Vec2{};
}
}  // namespace

Vec2 RectTransform::AnchorPoint() const {
    // The point between the anchors at the pivot's share: anchors 0 and 1 with pivot .5 give the
    // parent's middle. It is counted from the parent's lower left corner, in the parent's own
    // coordinates.
    Vec2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
    return ParentCorner(*object) + ParentSize(*object) * anchor;
}

void RectTransform::Refresh() {
    Vec2 before = size;
    size = (anchorMax - anchorMin) * ParentSize(*object) + sizeDelta;
    Vec2 place = AnchorPoint() + anchoredPosition;
    // While this is set FollowObject returns at once, so the move made here isn't read back into
    // anchoredPosition.
    placing = true;
    object->SetLocalPosition({place.x, place.y, object->LocalPosition().z});
    placing = false;
    // Children hang on corners, which move with the pivot as well as with the size.
    Rect now = LocalRect();
    // A mere move needs no work below, as children's positions are relative to this object. The
    // first Refresh always passes the call on.
    if (!placed || now != childrenHangOn) {
        placed = true;
        childrenHangOn = now;
        for (SceneObject* child : object->Children())
            if (child->rect)
                child->rect->Refresh();
    }
    // Told last, so that listeners find the children already in place.
    if (size != before)
        eventResized();
}

void RectTransform::FollowObject() {
    if (placing)
        return;
    Vec3 place = object->LocalPosition();
    // Keeps the object where it was put, by storing its distance from the anchor point.
    anchoredPosition = Vec2{place.x, place.y} - AnchorPoint();
}

void RectTransform::SetAnchorMin(Vec2 value) { SetAnchors(value, anchorMax); }
void RectTransform::SetAnchorMax(Vec2 value) { SetAnchors(anchorMin, value); }
void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin = min;
    anchorMax = max;
    Refresh();
}
void RectTransform::SetPivot(Vec2 value) {
    pivot = value;
    Refresh();
}
void RectTransform::SetAnchoredPosition(Vec2 value) {
    if (value == anchoredPosition)
        return;
    anchoredPosition = value;
    // No Refresh is needed: neither the size nor the corners that children hang on depend on this
    // offset.
    Vec2 place = AnchorPoint() + anchoredPosition;
    placing = true;
    object->SetLocalPosition({place.x, place.y, object->LocalPosition().z});
    placing = false;
}
void RectTransform::SetSizeDelta(Vec2 value) {
    if (value == sizeDelta)
        return;
    sizeDelta = value;
    Refresh();
}
void RectTransform::SetOffsetMin(Vec2 value) {
    // The opposite offset is taken before the fields change, since it is to stay as it is. With a
    // maximum of 90 and a new minimum of 10, sizeDelta becomes 80 and, at pivot .5, the position
    // 50.
    Vec2 max = OffsetMax();
    sizeDelta = max - value;
    anchoredPosition = value + sizeDelta * pivot;
    Refresh();
}
void RectTransform::SetOffsetMax(Vec2 value) {
    Vec2 min = OffsetMin();
    sizeDelta = value - min;
    anchoredPosition = min + sizeDelta * pivot;
    Refresh();
}
void RectTransform::SetSize(Vec2 value) {
    // sizeDelta is what the size has beyond the span of the anchors: to be 200 wide when stretched
    // over a parent of 300, it must be -100.
    SetSizeDelta(value - (anchorMax - anchorMin) * ParentSize(*object));
}

Vec3 RectTransform::WorldCorner(int index) const {
    Rect r = LocalRect();
    // Corners run from the lower left over the upper left and upper right to the lower right.
    float x = index >= 2 ? r.x + r.width : r.x;
    float y = index == 1 || index == 2 ? r.y + r.height : r.y;
    return object->TransformPoint({x, y, 0});
}

Rect RectTransform::WorldBox() const {
    // Starts from a real corner and takes in the other three, so a turned rectangle is covered as
    // well; depth is dropped.
    Vec3 low = WorldCorner(0), high = low;
    for (int i = 1; i < 4; ++i) {
        Vec3 corner = WorldCorner(i);
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y), 0};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y), 0};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 RectTransform::FromScreen(Vec2 pixel) const {
    // Interfaces are flat: their scale along z may be anything, even nothing.
    const Affine& world = object->World();
    Vec2 right{world.x.x, world.x.y}, up{world.y.x, world.y.y};
    Vec2 way = pixel - Vec2{world.origin.x, world.origin.y};
    float area = right.x * up.y - right.y * up.x;
    if (area == 0)
        return {1e9f, 1e9f};  // squeezed to nothing: no pixel touches it
    // Solves way = right * x + up * y for x and y. With right (2, 0), up (0, 2) and way (10, 6)
    // the area is 4 and the result (5, 3).
    return {(way.x * up.y - way.y * up.x) / area, (right.x * way.y - right.y * way.x) / area};
}

void RectTransform::PlaceAlong(int axis, float from, float length) {
    if (axis == 0) {
        // Both anchors go to the same edge, so the length no longer depends on the parent's size.
        anchorMin.x = anchorMax.x = 0;
        sizeDelta.x = length;
        anchoredPosition.x = from + length * pivot.x;
    } else {
        anchorMin.y = anchorMax.y = 1;
        sizeDelta.y = length;
        // Here from counts downwards from the upper edge while y grows upwards: from 10, length 40
        // and pivot .5 give -30.
        anchoredPosition.y = -from - length * (1 - pivot.y);
    }
    Refresh();
}

const UiParts& RectTransform::Parts() const {
    // The components are searched once; until partsKnown is cleared, the same pointers are handed
    // out.
    if (partsKnown)
        return parts;
    partsKnown = true;
    parts = {};
    auto take = [](auto*& part, Component* component) {
        using Part = std::remove_pointer_t<std::remove_reference_t<decltype(part)>>;
        // The first component of a kind stays. Each one is offered to all the parts below, so it
        // may fill several.
        if (!part)
            part = SceneObject::As<Part>(component);
    };
    for (Component* component : object->Components()) {
        take(parts.canvas, component);
        take(parts.group, component);
        take(parts.graphic, component);
        take(parts.clip, component);
        take(parts.mask, component);
        take(parts.layout, component);
        take(parts.element, component);
        take(parts.fitter, component);
        take(parts.selectable, component);
    }
    return parts;
}

bool RectTransform::SetAttribute(std::string_view name, std::string_view value) {
    // False leaves the name to others; a bad value for "place" throws instead.
    if (name != "place")
        return false;
    std::istringstream words{std::string(value)};
    std::string across, upright;
    float x, y, width, height;
    if (!(words >> across >> upright >> x >> y >> width >> height))
        throw std::invalid_argument("expected \"left top x y width height\"");

    // One direction: from the near edge, around the middle, from the far edge, or between both.
    auto hang = [](const std::string& side, const char* near, const char* far, float from,
                   float length, float& min, float& max, float& pivot, float& offset,
                   float& delta) {
        pivot = 0.5f;
        if (side == "stretch") {
            // Here the two numbers are margins. With 10 and 30 in a parent of 200, delta is -40
            // and offset -10: the size is 160, from 10 to 170, which leaves 30 at the far side.
            min = 0, max = 1;
            offset = (from - length) / 2, delta = -from - length;
            return;
        }
        // No anchor is negative, so -1 can stand for an unknown side.
        min = max = side == near ? 0 : side == far ? 1 : side == "center" ? 0.5f : -1;
        if (min < 0)
            throw std::invalid_argument("no side \"" + side + "\"");
        delta = length;
        // The offset leads to the middle, where the pivot is: a length of 40 that lies 10 from the
        // edge gives 30 at the near side and -30 at the far one.
        offset = side == near ? from + length / 2 : side == far ? -from - length / 2 : from;
    };
    hang(across, "left", "right", x, width, anchorMin.x, anchorMax.x, pivot.x, anchoredPosition.x,
         sizeDelta.x);
    hang(upright, "top", "bottom", y, height, anchorMin.y, anchorMax.y, pivot.y, anchoredPosition.y,
         sizeDelta.y);
    // Written downwards from the top, kept upwards from the bottom.
    std::swap(anchorMin.y, anchorMax.y);
    // Mirroring turns the order round, and the swap makes up for it: stretched anchors 0 and 1
    // come out as 0 and 1 again, not as 1 and 0. The pivot is .5 and needs no mirroring.
    anchorMin.y = 1 - anchorMin.y;
    anchorMax.y = 1 - anchorMax.y;
    anchoredPosition.y = -anchoredPosition.y;
    return true;
}
