#pragma once

#include "engine/ui/RectTransform.h"

// Moves the parts of the costume screen up, out of what a phone covers at its lower edge. Every
// change of the screen's size moves them on from where they are.
class CostumeFrameAdjuster : public Component {
    COMPONENT(CostumeFrameAdjuster, Component, deco, tabButtons, character)

    // Each may be missing. The tabs' pages are found through the TabMenu of `tabButtons`.
    Ref<RectTransform> deco, tabButtons, character;

    void OnResizeScreen();

    void OnFirstRun() override;
};
