#pragma once

#include "engine/ui/Graphic.h"

// Room kept free inside a layout's edges; may be negative. Files write "left top right bottom".
struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
    friend bool operator==(const Padding&, const Padding&) = default;
};
template <>
struct CustomFieldType<Padding> {
    static FieldType Make();
};

ENUM(ChildAlignment, upperLeft, upperCenter, upperRight, middleLeft, middleCenter, middleRight,
     lowerLeft, lowerCenter, lowerRight)

// Places the active children of its object. While it is switched off they stay where they are and
// may be moved by hand.
class LayoutGroup : public Component {
    COMPONENT(LayoutGroup, Component, padding, childAlignment)

    Padding padding;
    ChildAlignment childAlignment = ChildAlignment::upperLeft;

    // What the children need together, and their places; first across (axis 0), then upright.
    virtual LayoutWish Wish(int axis) = 0;
    virtual void Arrange(int axis) = 0;
    // Changes whenever a field does that matters.
    virtual uint64_t Settings() const = 0;

protected:
    std::vector<RectTransform*> LaidOut() const;
    float PaddingStart(int axis) const { return axis == 0 ? padding.left : padding.top; }
    float PaddingSum(int axis) const {
        return axis == 0 ? padding.left + padding.right : padding.top + padding.bottom;
    }
    // 0 at the left or upper edge, 1 at the other.
    float Alignment(int axis) const {
        return float(axis == 0 ? int(childAlignment) % 3 : int(childAlignment) / 3) / 2;
    }
    float StartOffset(int axis, float contentLength) const;
};
