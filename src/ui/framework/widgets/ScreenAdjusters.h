#pragma once

#include "engine/ui/RectTransform.h"

// Corrections of single widgets for screens of another shape. Each runs at the start and at every
// change of the screen's size.
class ScreenAdjuster : public Component {
    COMPONENT(ScreenAdjuster, Component)

    virtual void OnResizeScreen() = 0;

    void OnFirstRun() override;
};

// Takes half of the screen's lower inset off the panel's height, again at every change of size.
class PackageShopPanelAdjuster : public ScreenAdjuster {
    COMPONENT(PackageShopPanelAdjuster, ScreenAdjuster)
    void OnResizeScreen() override;
};

// Adds to a row's left padding on screens without an inset at the right, again at every change of
// size.
class PaddingAdjuster : public ScreenAdjuster {
    COMPONENT(PaddingAdjuster, ScreenAdjuster, adjustPaddingLeft)
    float adjustPaddingLeft = -10;
    void OnResizeScreen() override;
};

// A little smaller on foldables that are narrower than 4:3, and it stays so.
class ZFoldAdjuster : public ScreenAdjuster {
    COMPONENT(ZFoldAdjuster, ScreenAdjuster, manualAdjustScaleIfZFold)
    float manualAdjustScaleIfZFold = .95f;
    void OnResizeScreen() override;
};

// Enlarges a picture so that it still covers screens narrower than 16:9.
class ImageScalerForScreenRatio : public ScreenAdjuster {
    COMPONENT(ImageScalerForScreenRatio, ScreenAdjuster, imageRect, maxRatio)
    REQUIRED(imageRect)

    static inline Ref<ImageScalerForScreenRatio> Instance;
    Ref<RectTransform> imageRect;
    float maxRatio = 1.333333f;

    void Refresh();
    void OnResizeScreen() override { Refresh(); }

    void OnFirstRun() override;
    void OnCreated() override {
        Instance = this;
        Refresh();
    }
};
