#include "ui/framework/widgets/SafeAreaForcer.h"

#include "core/async/DelayCall.h"

REGISTER_COMPONENT(SafeAreaIgnore)

REGISTER_COMPONENT(SafeAreaForcer)

namespace {
template <class T>
void ApplyInNextFrame(T* component) {
    Ref<T> self = component;
    vn::delayCallIgnoreTimeScale(0, [self] {
        if (self)
            self->Apply();
    });
}

// Moves the edges of a stretched widget by so much, and one that hangs on an edge with it.
void MoveWithEdges(RectTransform& rect, int axis, float atStart, float atEnd) {
    auto part = [axis](Vec2& v) -> float& { return axis == 0 ? v.x : v.y; };
    Vec2 anchorMin = rect.AnchorMin(), anchorMax = rect.AnchorMax();
    Vec2 min = rect.OffsetMin(), max = rect.OffsetMax(), place = rect.AnchoredPosition();
    if (part(anchorMin) != part(anchorMax)) {
        part(min) += atStart;
        part(max) -= atEnd;
        rect.SetOffsetMin(min);
        rect.SetOffsetMax(max);
    } else if (part(anchorMin) == 0) {
        part(place) += atStart;
        rect.SetAnchoredPosition(place);
    } else if (part(anchorMin) == 1) {
        part(place) -= atEnd;
        rect.SetAnchoredPosition(place);
    }
}

void Lengthen(RectTransform& rect, float by) { rect.SetSizeDelta(rect.SizeDelta() + Vec2{0, by}); }
}  // namespace

void SavedLayout::Save(const RectTransform& rect) {
    oriAncPos = rect.AnchoredPosition();
    oriOffsetMin = rect.OffsetMin();
    oriOffsetMax = rect.OffsetMax();
}

void SavedLayout::Restore(RectTransform& rect) const {
    rect.SetAnchoredPosition(oriAncPos);
    rect.SetOffsetMax(oriOffsetMax);
    rect.SetOffsetMin(oriOffsetMin);
}

void SafeAreaForcer::OnCreated() {
    saved.Save(*object->rect);
    if (applyOnAwake)
        Apply();
}

void SafeAreaForcer::OnFirstRun() {
    SafeAreaPanel::eventChangedScreenSize.Add(this, &SafeAreaForcer::OnResizeScreen);
    SafeAreaPanel::eventChangedSafeArea.Add(this, &SafeAreaForcer::OnResizeScreen);
    if (!applyOnAwake)
        Apply();
}

void SafeAreaForcer::Apply() {
    safeAreaPanel = SafeAreaPanel::Instance;
    if (!safeAreaPanel)
        return ApplyInNextFrame(this);
    const SafeAreaPanel& panel = *safeAreaPanel;
    RectTransform& rect = *object->rect;
    saved.Restore(rect);
    if (horizontal)
        MoveWithEdges(rect, 0, panel.offsetLeft, panel.offsetRight);
    if (vertical) {
        bool hangs = rect.AnchorMin().y == rect.AnchorMax().y;
        if (forceExtendY && hangs && rect.AnchorMin().y == 0)
            Lengthen(rect, panel.offsetBottom);
        else if (forceExtendY && hangs && rect.AnchorMin().y == 1)
            Lengthen(rect, -panel.offsetTop);
        else
            MoveWithEdges(rect, 1, panel.offsetBottom, panel.offsetTop);
    }
    if (forceSizeDeltaY)
        Lengthen(rect, panel.offsetBottom + forceAddSizeDeltaY);
    if (forcePosY)
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{0, forceAddPosY});
}

void SafeAreaIgnore::OnCreated() {
    saved.Save(*object->rect);
    if (applyOnAwake)
        Apply();
}

void SafeAreaIgnore::OnFirstRun() {
    SafeAreaPanel::eventChangedScreenSize.Add(this, &SafeAreaIgnore::OnResizeScreen);
    SafeAreaPanel::eventChangedSafeArea.Add(this, &SafeAreaIgnore::OnResizeScreen);
    if (!applyOnAwake)
        Apply();
}

void SafeAreaIgnore::Apply() {
    safeAreaPanel = object->GetComponentInParent<SafeAreaPanel>();
    if (!safeAreaPanel)
        return ApplyInNextFrame(this);
    const SafeAreaPanel& panel = *safeAreaPanel;
    float scale = panel.scaleFactor;
    RectTransform& rect = *object->rect;
    saved.Restore(rect);
    if (horizontal)
        MoveWithEdges(rect, 0, -panel.offsetLeft * scale, -panel.offsetRight * scale);
    if (vertical)
        MoveWithEdges(rect, 1, -panel.offsetBottom * scale, -panel.offsetTop * scale);
}
