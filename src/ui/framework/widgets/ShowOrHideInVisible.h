#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

// Transparent while no corner of it is on the screen.
class ShowOrHideInVisible : public Component {
    COMPONENT(ShowOrHideInVisible, Component)

    Ref<RectTransform> rectTransform;
    Ref<CanvasGroup> canvasGroup;
    bool prevIsVisible = true, isVisible = true;

    bool IsPartialVisibleFrom__() const;

    void OnCreated() override;
    void OnFrame() override;
};
