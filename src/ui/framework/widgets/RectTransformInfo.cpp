/*
 * Takes down the place and layout of a widget and puts them back later, even if it was moved to
 * another parent meanwhile. SaveInfo must have run before LoadOriInfo, or the defaults are loaded.
 */
#include "ui/framework/widgets/RectTransformInfo.h"

void RectTransformInfo::SaveInfo(const RectTransform& rect) {
    oriParent = rect.object->Parent();
    oriSiblingIndex = rect.object->SiblingIndex();
    oriPivot = rect.Pivot();
    oriAnchorMax = rect.AnchorMax();
    oriAnchorMin = rect.AnchorMin();
    oriSizeDelta = rect.SizeDelta();
    oriPosition = rect.AnchoredPosition();
    oriScale = {rect.object->LocalScale().x, rect.object->LocalScale().y};
}

void RectTransformInfo::LoadOriInfo(RectTransform& rect) const {
    // The parent comes first, since the sibling index counts among its children.
    rect.object->SetParent(oriParent);
    rect.object->SetSiblingIndex(oriSiblingIndex);
    // Pivot and anchors come before size and position, which are measured against them.
    rect.SetPivot(oriPivot);
    rect.SetAnchorMin(oriAnchorMin);
    rect.SetAnchorMax(oriAnchorMax);
    rect.SetSizeDelta(oriSizeDelta);
    rect.SetAnchoredPosition(oriPosition);
    // Without depth a list inside would lose its place.
    rect.object->SetLocalScale({oriScale.x, oriScale.y, 1});
}
