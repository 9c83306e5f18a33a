/*
 * Lays children in a row along the axis that a derived class names as MainAxis, and fits each one
 * singly to the room across it. Wish adds up the requests along the main axis and takes the
 * largest across it. Arrange starts from the same figures, so it has to run after the group's own
 * size on that axis is set. ChildWish serves both and hides whether the group controls its
 * children's sizes.
 */
#include "engine/ui/LinearLayoutGroup.h"

#include <algorithm>

#include "engine/ui/Layout.h"

REGISTER_COMPONENT(LinearLayoutGroup)

namespace {
float Along(Vec2 v, int axis) { return axis == 0 ? v.x : v.y; }
}  // namespace

uint64_t LinearLayoutGroup::Settings() const {
    return SettingsHash(padding, childAlignment, spacing, childControlWidth, childControlHeight,
                        childForceExpandWidth, childForceExpandHeight, reverseArrangement)
        .value;
}

LayoutWish LinearLayoutGroup::ChildWish(RectTransform& child, int axis) const {
    float length = Along(child.Size(), axis);
    // A child that isn't controlled asks for exactly the length it has, so it never gives way when
    // room is short. Forced expansion can still widen its slot, though not the child itself.
    LayoutWish wish = Controls(axis) ? Layout::Wish(child, axis) : LayoutWish{length, length, 0};
    if (axis == 0 ? childForceExpandWidth : childForceExpandHeight)
        wish.flexible = std::max(wish.flexible, 1.f);
    return wish;
}

LayoutWish LinearLayoutGroup::Wish(int axis) {
    LayoutWish sum;
    std::vector<RectTransform*> children = LaidOut();
    for (RectTransform* child : children) {
        LayoutWish wish = ChildWish(*child, axis);
        if (axis == MainAxis())
            sum = {sum.min + wish.min, sum.preferred + wish.preferred,
                   sum.flexible + wish.flexible};
        else
            sum = {std::max(sum.min, wish.min), std::max(sum.preferred, wish.preferred),
                   std::max(sum.flexible, wish.flexible)};
    }
    float extra = PaddingSum(axis);
    // There is one gap fewer than children; with none, size() - 1 would wrap around to a huge
    // number.
    if (axis == MainAxis() && !children.empty())
        extra += spacing * float(children.size() - 1);
    return {sum.min + extra, std::max(sum.min, sum.preferred) + extra, sum.flexible};
}

void LinearLayoutGroup::Arrange(int axis) {
    std::vector<RectTransform*> children = LaidOut();
    if (reverseArrangement)
        std::reverse(children.begin(), children.end());
    float room = Along(object->rect->Size(), axis);
    bool controls = Controls(axis);

    if (axis != MainAxis()) {
        float inner = room - PaddingSum(axis);
        for (RectTransform* child : children) {
            LayoutWish wish = ChildWish(*child, axis);
            // An expanding child takes all the inner room, another at most what it prefers, and
            // none less than its least. With 100 inside and 150 preferred it gets 100, but with a
            // least of 120 it gets 120 and sticks out.
            float most = wish.flexible > 0 ? inner : wish.preferred;
            float length = std::max(std::min(inner, most), wish.min);
            float from = StartOffset(axis, length);
            float own = Along(child->Size(), axis);
            if (controls)
                child->PlaceAlong(axis, from, length);
            else
                child->PlaceAlong(axis, from + (length - own) * Alignment(axis), own);
        }
        return;
    }

    LayoutWish total = Wish(axis);
    float from = PaddingStart(axis), share = 0;
    if (float surplus = room - total.preferred; surplus > 0) {
        // Nobody takes the surplus, so the whole row is aligned instead. StartOffset subtracts the
        // padding itself, hence it is taken out of the total here.
        if (total.flexible == 0)
            from = StartOffset(axis, total.preferred - PaddingSum(axis));
        else
            share = surplus / total.flexible;
    }
    // With too little room everybody gives up the same part of what is more than the least.
    float given = total.preferred > total.min
                      ? Clamp01((room - total.min) / (total.preferred - total.min))
                      : 0;
    for (RectTransform* child : children) {
        LayoutWish wish = ChildWish(*child, axis);
        // Two children of least 20 and preferred 60 in a room of 80, without padding or spacing,
        // get given = .5 and 40 each. With a surplus of 90 and flexible values 1 and 2, share is
        // 30 and they gain 30 and 60.
        float length = Lerp(wish.min, wish.preferred, given) + wish.flexible * share;
        float own = Along(child->Size(), axis);
        if (controls)
            child->PlaceAlong(axis, from, length);
        else
            child->PlaceAlong(axis, from + (length - own) * Alignment(axis), own);
        // Moves on by the slot, not by the child's own length, which may differ when the group
        // doesn't control it.
        from += length + spacing;
    }
}
