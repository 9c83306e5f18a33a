#pragma once

#include "ui/framework/widgets/ScreenAdjusters.h"

// Moves the boards of the summons' popups down by half of the lower inset, at every change again.
class SummonFrameAdjuster : public ScreenAdjuster {
    COMPONENT(SummonFrameAdjuster, ScreenAdjuster, frames)

    std::vector<Ref<RectTransform>> frames;

    void OnResizeScreen() override;
};
