#pragma once

#include "engine/ui/RectTransform.h"
#include "ui/framework/widgets/SafeAreaPanel.h"

// The layout of a widget as its file has it, to start from at every change of the screen.
struct SavedLayout {
    Vec2 oriOffsetMin, oriOffsetMax, oriAncPos;
    void Save(const RectTransform& rect);
    void Restore(RectTransform& rect) const;
};

// Moves a widget that lies on the whole screen into the safe area: at an edge it moves, stretched
// it shrinks.
class SafeAreaForcer : public Component {
    COMPONENT(SafeAreaForcer, Component, horizontal, vertical, forceExtendY, forceSizeDeltaY,
              forceAddSizeDeltaY, forcePosY, forceAddPosY, applyOnAwake)

    bool horizontal = true, vertical = true;
    bool forceExtendY = false;  // grows up to the edge instead of moving
    bool forceSizeDeltaY = false;
    float forceAddSizeDeltaY = 0;
    bool forcePosY = false;
    float forceAddPosY = 0;
    bool applyOnAwake = true;
    Ref<SafeAreaPanel> safeAreaPanel;

    void Apply();  // tries again in the next frame while there is no panel
    void OnResizeScreen() { Apply(); }

    void OnCreated() override;
    void OnFirstRun() override;

private:
    SavedLayout saved;
};

// The other way round: takes a widget out of the safe area to the edges of the screen.
class SafeAreaIgnore : public Component {
    COMPONENT(SafeAreaIgnore, Component, horizontal, vertical, applyOnAwake)

    bool horizontal = true, vertical = true, applyOnAwake = true;
    Ref<SafeAreaPanel> safeAreaPanel;

    void Apply();
    void OnResizeScreen() { Apply(); }

    void OnCreated() override;
    void OnFirstRun() override;

private:
    SavedLayout saved;
};
