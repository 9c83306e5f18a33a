/*
 * Adapts widgets to the screen's shape. OnFirstRun subscribes OnResizeScreen to the resize event
 * of the next frame and calls it once at once; the corrections then read the scene's
 * SafeAreaPanel, or the screen itself in the case of the picture.
 */
#include "ui/framework/widgets/ScreenAdjusters.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Screen.h"
#include "engine/ui/HorizontalLayoutGroup.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/widgets/SafeAreaPanel.h"

REGISTER_COMPONENT(ScreenAdjuster)
REGISTER_COMPONENT(PackageShopPanelAdjuster)
REGISTER_COMPONENT(PaddingAdjuster)
REGISTER_COMPONENT(ZFoldAdjuster)
REGISTER_COMPONENT(ImageScalerForScreenRatio)

void ScreenAdjuster::OnFirstRun() {
    VfxUtil::eventResizeScreenNextFrame.Add(this, [this] { OnResizeScreen(); });
    OnResizeScreen();
}

void PackageShopPanelAdjuster::OnResizeScreen() {
    if (!SafeAreaPanel::Instance)
        return;
    RectTransform& panel = *object->rect;
    panel.SetSizeDelta(panel.SizeDelta() - Vec2{0, SafeAreaPanel::Instance->offsetBottom * .5f});
}

void PaddingAdjuster::OnResizeScreen() {
    auto* row = GetComponent<HorizontalLayoutGroup>();
    // Truncation goes towards zero, so -10.7 takes 10 off the padding.
    if (row && SafeAreaPanel::Instance && SafeAreaPanel::Instance->offsetRight == 0)
        row->padding.left += std::trunc(adjustPaddingLeft);
}

void ZFoldAdjuster::OnResizeScreen() {
    if (!SafeAreaPanel::Instance)
        return;
    Rect safe = SafeAreaPanel::Instance->LastSafeArea;
    float scale = manualAdjustScaleIfZFold;
    // Measures the safe area, not the whole screen: 2208x1768 is about 1.25 and gets the scale,
    // 2048x1536 is exactly 4:3 and does not.
    if (safe.width / safe.height < 4.0f / 3)
        object->SetLocalScale({scale, scale, scale});
}

void ImageScalerForScreenRatio::OnFirstRun() {
    // Already in the frame of the change, or its edges would show for a moment.
    VfxUtil::eventResizeScreen.Add(this, [this](int, int) { Refresh(); });
    ScreenAdjuster::OnFirstRun();
}

void ImageScalerForScreenRatio::Refresh() {
    constexpr float wide = 16.0f / 9;
    float ratio = Screen::size.x / Screen::size.y;
    bool covers = std::abs(ratio - wide) < .01f || ratio > wide;
    // A ratio of 1.5 gives 1.185; 1.2 would need 1.48 and stops at the default maxRatio of 1.333.
    // The scale is set outright, not multiplied, so repeated calls change nothing.
    float scale = covers ? 1 : std::min(maxRatio, wide / ratio);
    imageRect->object->SetLocalScale({scale, scale, scale});
}
