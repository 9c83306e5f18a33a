#pragma once

#include "engine/math/Rect.h"
#include "engine/scene/SceneObject.h"

class Canvas;
class CanvasGroup;
class ContentSizeFitter;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;
class RectMask;
class Selectable;

// What the components of an interface object are to it: one of each kind, or none. Whether they are
// switched on is up to the reader.
struct UiParts {
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    Graphic* graphic = nullptr;
    RectMask* clip = nullptr;
    Mask* mask = nullptr;
    LayoutGroup* layout = nullptr;
    LayoutElement* element = nullptr;
    ContentSizeFitter* fitter = nullptr;
    Selectable* selectable = nullptr;
};

// The rectangle of an interface object. Its edges hang on anchors: fractions of the parent's
// rectangle, from the lower left corner. The object's place in the world follows from it, and
// writing that place moves the rectangle. Sizes and offsets are canvas units; on an overlay canvas
// world positions are screen pixels.
class RectTransform : public Component {
    COMPONENT(RectTransform, Component, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    // The pivot's way from the anchors' own pivot point.
    Vec2 AnchoredPosition() const { return anchoredPosition; }
    // Size beyond what the anchors span; the whole size when they are one point.
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetAnchorMin(Vec2 value);
    void SetAnchorMax(Vec2 value);
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 value);
    void SetAnchoredPosition(Vec2 value);
    void SetSizeDelta(Vec2 value);

    // Ways of the lower left and upper right corner from their anchors.
    Vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vec2{1, 1} - pivot); }
    void SetOffsetMin(Vec2 value);
    void SetOffsetMax(Vec2 value);

    Vec2 Size() const { return size; }
    void SetSize(Vec2 value);  // whatever the anchors are
    // Relative to the pivot.
    Rect LocalRect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
    // 0 lower left, 1 upper left, 2 upper right, 3 lower right.
    Vec3 WorldCorner(int index) const;
    Rect WorldBox() const;  // around all four

    // Screen pixels and the rectangle's own units around its pivot.
    Vec2 FromScreen(Vec2 pixel) const;
    bool ContainsScreenPoint(Vec2 pixel) const { return LocalRect().Contains(FromScreen(pixel)); }

    // For layouts: hangs on the parent's upper left corner, so far from its left (axis 0) or upper
    // edge (axis 1) and so long.
    void PlaceAlong(int axis, float from, float length);

    // Short form for files: place="left top 16 10 60 54" hangs a rectangle of 60 x 54 on the upper
    // left corner of the parent, 16 from the left and 10 from the top; "stretch" in place of a side
    // makes the two numbers of that direction distances from both edges.
    bool SetAttribute(std::string_view name, std::string_view value) override;

    Event<> eventResized;

    // Works out size and place again; the engine calls it when the parent changed.
    void Refresh();
    // Takes over a place that was written into the object itself.
    void FollowObject();

    const UiParts& Parts() const;
    void ForgetParts() { partsKnown = false; }  // when a component came or went

    // Draws everything below it aside, in its own units, and moves nothing: a pressed button's
    // label goes down with its face.
    Vec2 contentShift;
    float lift = 0;  // draws all of it so much higher, itself too

    // What the layout saw when it last passed here.
    struct Seen {
        uint32_t pass = 0;
        uint64_t children = 0, settings = 0;
        Vec2 size;
    } seen;

    void OnCreated() override { Refresh(); }

private:
    Vec2 AnchorPoint() const;

public:
    // Written by files and copies only; code uses the operations above.
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition, sizeDelta{100, 100};

private:
    Vec2 size{100, 100};
    Rect childrenHangOn;  // this rectangle when the children were last placed
    bool placing = false, placed = false;
    mutable bool partsKnown = false;
    mutable UiParts parts;
};
