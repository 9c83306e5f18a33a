/*
 * Fits a rectangle into the part of the screen that can be used. Refresh compares that area and
 * the screen's size with the last ones, and only a difference leads on to ApplySafeArea, which
 * prepares the canvas, and to Fit, which sets anchors, offsets and scale. The scene's panel then
 * raises its events, so handlers already read the new offsets.
 */
#include "ui/framework/widgets/SafeAreaPanel.h"

#include <algorithm>
#include <cmath>

#include "core/Error.h"
#include "core/present/VnEngineUtil.h"
#include "engine/app/Screen.h"
#include "engine/base/ProgramLoad.h"
#include "engine/ui/Layout.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/view/ScreenFit.h"

REGISTER_COMPONENT(SafeAreaPanelInstant)

REGISTER_COMPONENT(SafeAreaPanel)

namespace {
constexpr float baseRatio = 16.0f / 9;

const AtProgramLoad reset(50, [] {
    SafeAreaPanel::eventChangedScreenSize.Clear();
    SafeAreaPanel::eventChangedSafeArea.Clear();
});

// How wide an area of this size would be, were it drawn 720 high.
float ReferenceWidth(Vec2 size) {
    // 1920x1080 gives 1280 and 2400x1080 gives 1600; a taller 2048x1536 gives 1280 again.
    float ratio = size.x / size.y;
    if (std::abs(ratio - baseRatio) < .01f)
        return 1280;
    if (size.x <= 1280)
        return size.x;
    return ratio > baseRatio ? ratio * 720 : 1280;
}

// With tallest at 2, an area of 1080x2400 is cut to 2160 high and starts 120 higher; at 0 it stays
// whole.
Rect MiddleOf(Rect area, float tallest) {
    float height = tallest > 0 ? std::min(area.height, area.width * tallest) : area.height;
    return {area.x, area.y + (area.height - height) / 2, area.width, height};
}
}  // namespace

void SafeAreaPanel::_AwakeInternal(bool forScene) {
    useForSceneSingleton = forScene;
    if (forScene)
        Instance = this;
    _canvas = object->GetComponentInParent<Canvas>();
}

void SafeAreaPanel::OnEnabled() {
    Refresh();
    inited = true;
}

void SafeAreaPanel::OnFrame() {
    if (inited)
        Refresh();
}

void SafeAreaPanel::Refresh() {
    Rect safe = MiddleOf(Screen::safeArea, tallest);
    // Both answers are needed before ApplySafeArea, which overwrites the values compared here.
    bool otherArea = safe != LastSafeArea;
    bool otherSize = int(Screen::size.x) != ScreenWidth || int(Screen::size.y) != ScreenHeight;
    if (!otherArea && !otherSize)
        return;
    ApplySafeArea(safe);
    if (!useForSceneSingleton)
        return;
    if (otherSize)
        eventChangedScreenSize();
    if (otherArea)
        eventChangedSafeArea();
}

void SafeAreaPanel::ApplySafeArea(Rect safeArea) {
    // Fit divides by these two, so they are set before it runs.
    ScreenWidth = int(Screen::size.x);
    ScreenHeight = int(Screen::size.y);
    Layout::RebuildAll();
    CanvasScaler* scaler = _canvas ? _canvas->GetComponent<CanvasScaler>() : nullptr;
    if (scaler)
        scaler->referenceResolution = scaler->referenceResolution * overallScaleRatio;
    if (useForSceneSingleton)
        ScreenFit::overallScaleRatio = TextMeshValue::overallScaleRatio = overallScaleRatio;
    object->rect->SetAnchors({0, 0}, {1, 1});
    LastSafeArea = safeArea;
    Fit(safeArea, VnEngineUtil::GetCanvasSizeAfterCanvasScaler(_canvas, scaler));
}

void SafeAreaPanel::Fit(Rect safe, Vec2 canvasSize) {
    Vec2 screen{float(ScreenWidth), float(ScreenHeight)};
    if (useScale)
        scaleFactor = ReferenceWidth(screen) / ReferenceWidth(safe.Size());
    Vec2 weight{horizontal, vertical}, whole{1, 1};
    // A weight of 1 follows the safe area and 0 reaches the screen's edge. With 100 of 2400 pixels
    // covered at the left, the lower anchor is .042, or .021 at a weight of .5.
    Vec2 min = safe.Min() / screen * weight;
    Vec2 max = whole + (safe.Max() / screen - whole) * weight;
    object->rect->SetAnchors(min, max);

    Vec2 perPixel = canvasSize / screen * weight;
    offsetLeft = safe.x * perPixel.x;
    offsetBottom = safe.y * perPixel.y;
    offsetRight = (screen.x - safe.Max().x) * perPixel.x;
    offsetTop = (screen.y - safe.Max().y) * perPixel.y;

    // The larger upper anchors make up for the smaller scale, and the pivot holds the lower left
    // corner still.
    if (useScale) {
        object->rect->SetPivot({0, 0});
        object->rect->SetAnchorMax(max * scaleFactor);
        float scale = 1 / scaleFactor;
        object->SetLocalScale({scale, scale, scale});
    }
}

SafeAreaPanel& SafeAreaPanelInstant::Instance() {
    throw Error("SafeAreaPanelInstant 은 Instance 를 사용할 수 없습니다.");
}
