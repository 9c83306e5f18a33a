#pragma once

#include "engine/ui/RectTransform.h"

// Where a widget was: its parent, its place among the siblings, its layout.
struct RectTransformInfo {
    Ref<SceneObject> oriParent;
    int oriSiblingIndex = 0;
    Vec2 oriPosition, oriSizeDelta, oriPivot, oriAnchorMin, oriAnchorMax, oriScale;

    void SaveInfo(const RectTransform& rect);
    void LoadOriInfo(RectTransform& rect) const;
};
