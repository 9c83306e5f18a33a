#pragma once

#include "engine/ui/LayoutGroup.h"

// Children one after another. Their sizes are their own unless the group controls them: then each
// gets what it asks for, and those that expand share what is left over.
class LinearLayoutGroup : public LayoutGroup {
    COMPONENT(LinearLayoutGroup, LayoutGroup, spacing, childControlWidth, childControlHeight,
              childForceExpandWidth, childForceExpandHeight, reverseArrangement)

    float spacing = 0;
    bool childControlWidth = false, childControlHeight = false;
    bool childForceExpandWidth = false, childForceExpandHeight = false;
    bool reverseArrangement = false;

    LayoutWish Wish(int axis) override;
    void Arrange(int axis) override;
    uint64_t Settings() const override;

protected:
    virtual int MainAxis() const = 0;

private:
    bool Controls(int axis) const { return axis == 0 ? childControlWidth : childControlHeight; }
    LayoutWish ChildWish(RectTransform& child, int axis) const;
};
