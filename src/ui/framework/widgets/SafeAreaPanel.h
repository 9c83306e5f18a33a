#pragma once

#include "engine/base/Event.h"
#include "engine/math/Rect.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

// Keeps its rectangle inside what no notch or rounded corner covers. All screens live in the one of
// the scene; others read from it how far the edges are.
class SafeAreaPanel : public Component {
    COMPONENT(SafeAreaPanel, Component, useScale, scaleFactor, horizontal, vertical,
              overallScaleRatio, tallest)

    bool useScale = false;  // also makes everything smaller, as much as the area is narrower
    float scaleFactor = 1;
    float horizontal = 1, vertical = 1;  // how much each direction gives way
    float overallScaleRatio = 1;         // of the canvas's reference size
    float tallest = 0;  // height for each pixel of width, in the middle of a taller window; 0: any
    static inline Ref<SafeAreaPanel> Instance;

    Rect LastSafeArea;
    int ScreenWidth = 0, ScreenHeight = 0;
    // Distances from the edges of the screen, in canvas units.
    float offsetLeft = 0, offsetRight = 0, offsetTop = 0, offsetBottom = 0;

    // The scene's panel raises these when the screen's size or its safe area has changed.
    static inline Event<> eventChangedScreenSize, eventChangedSafeArea;

    void Refresh();
    void ApplySafeArea(Rect safeArea);

    void OnCreated() override { _AwakeInternal(true); }
    void OnEnabled() override;
    void OnFrame() override;

protected:
    virtual void _AwakeInternal(bool forScene);

private:
    void Fit(Rect safe, Vec2 canvasSize);

    Ref<Canvas> _canvas;
    bool useForSceneSingleton = false, inited = false;
};

// A further safe-area panel beside the scene's one, for a canvas of its own.
class SafeAreaPanelInstant : public SafeAreaPanel {
    COMPONENT(SafeAreaPanelInstant, SafeAreaPanel)

    static SafeAreaPanel& Instance();  // fails: there may be many

    void OnCreated() override { _AwakeInternal(false); }
};
