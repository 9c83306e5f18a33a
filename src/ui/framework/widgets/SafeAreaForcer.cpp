/*
 * Fits widgets to the insets of a safe-area panel. The base class saves the layout at creation;
 * Apply puts it back, then lets the derived Fit change it. All screen and panel events lead to
 * Apply, which can therefore run any number of times without adding up. The two derived classes
 * differ in where they find the panel and in whether they move edges inwards or outwards.
 */
#include "ui/framework/widgets/SafeAreaForcer.h"

#include "core/async/DelayCall.h"
#include "presentation/view/VfxUtil.h"

REGISTER_COMPONENT(SafeAreaFitter)
REGISTER_COMPONENT(SafeAreaForcer)
REGISTER_COMPONENT(SafeAreaIgnore)

namespace {
// Moves the edges of a stretched widget by so much, and one that hangs on an edge with it.
void MoveWithEdges(RectTransform& rect, int axis, float atStart, float atEnd) {
    // Lets the same code serve both axes: 0 is x, anything else y.
    auto part = [axis](Vec2& v) -> float& { return axis == 0 ? v.x : v.y; };
    Vec2 anchorMin = rect.AnchorMin(), anchorMax = rect.AnchorMax();
    Vec2 min = rect.OffsetMin(), max = rect.OffsetMax(), place = rect.AnchoredPosition();
    // Differing anchors mean stretched: insets of 40 and 60 turn offsets of 0 and 0 into 40 and
    // -60. A widget anchored to a point between the edges, such as .5, is left alone.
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

void SafeAreaFitter::OnCreated() {
    // Must be saved before the first Apply, which changes these very values.
    oriAncPos = object->rect->AnchoredPosition();
    oriOffsetMin = object->rect->OffsetMin();
    oriOffsetMax = object->rect->OffsetMax();
    if (applyOnAwake)
        Apply();
}

void SafeAreaFitter::OnFirstRun() {
    SafeAreaPanel::eventChangedScreenSize.Add(this, &SafeAreaFitter::OnResizeScreen);
    SafeAreaPanel::eventChangedSafeArea.Add(this, &SafeAreaFitter::OnResizeScreen);
    // A panel of its own canvas raises no events, and may measure itself only after those.
    VfxUtil::eventResizeScreenNextFrame.Add(this, &SafeAreaFitter::OnResizeScreen);
    // A panel that woke together with it has measured its insets only afterwards.
    if (!safeAreaPanel || safeAreaPanel->LastSafeArea != appliedArea)
        Apply();
}

void SafeAreaFitter::Apply() {
    safeAreaPanel = FindPanel();
    if (!safeAreaPanel) {
        // The widget may be destroyed before the call comes, hence the Ref and its check. The call
        // repeats itself until a panel is found.
        vn::delayCallIgnoreTimeScale(0, [self = Ref(this)] {
            if (self)
                self->Apply();
        });
        return;
    }
    RectTransform& rect = *object->rect;
    // Without going back to the saved layout, each change of the screen would add its insets to
    // the earlier ones.
    rect.SetAnchoredPosition(oriAncPos);
    rect.SetOffsetMax(oriOffsetMax);
    rect.SetOffsetMin(oriOffsetMin);
    // OnFirstRun compares this with the panel to see whether the insets were measured again since.
    appliedArea = safeAreaPanel->LastSafeArea;
    Fit(rect, *safeAreaPanel);
}

void SafeAreaForcer::Fit(RectTransform& rect, const SafeAreaPanel& panel) const {
    if (horizontal)
        MoveWithEdges(rect, 0, panel.offsetLeft, panel.offsetRight);
    if (vertical) {
        bool hangs = rect.AnchorMin().y == rect.AnchorMax().y;
        // A bar at the bottom with a height of 100 and an inset of 34 grows to 134 instead of
        // moving up by 34.
        if (forceExtendY && hangs && rect.AnchorMin().y == 0)
            Lengthen(rect, panel.offsetBottom);
        else if (forceExtendY && hangs && rect.AnchorMin().y == 1)
            Lengthen(rect, -panel.offsetTop);
        else
            MoveWithEdges(rect, 1, panel.offsetBottom, panel.offsetTop);
    }
    // This and the position below apply even when `horizontal` and `vertical` are off, and come on
    // top of what those did.
    if (forceSizeDeltaY)
        Lengthen(rect, panel.offsetBottom + forceAddSizeDeltaY);
    if (forcePosY)
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{0, forceAddPosY});
}

void SafeAreaIgnore::Fit(RectTransform& rect, const SafeAreaPanel& panel) const {
    // The insets go in negative, so edges move outwards: a left inset of 20 at a scale of 1.5
    // moves the left edge of a stretched widget 30 to the left.
    float scale = panel.scaleFactor;
    if (horizontal)
        MoveWithEdges(rect, 0, -panel.offsetLeft * scale, -panel.offsetRight * scale);
    if (vertical)
        MoveWithEdges(rect, 1, -panel.offsetBottom * scale, -panel.offsetTop * scale);
}
