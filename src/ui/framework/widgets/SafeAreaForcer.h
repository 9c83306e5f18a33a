#pragma once

#include "engine/ui/RectTransform.h"
#include "ui/framework/widgets/SafeAreaPanel.h"

// Corrects the layout of a widget by the insets of a safe-area panel, at every change of the screen
// anew from the layout that its file has.
class SafeAreaFitter : public Component {
    COMPONENT(SafeAreaFitter, Component, horizontal, vertical, applyOnAwake)

    bool horizontal = true, vertical = true, applyOnAwake = true;
    Ref<SafeAreaPanel> safeAreaPanel;

    void Apply();  // tries again in the next frame while there is no panel
    void OnResizeScreen() { Apply(); }

    void OnCreated() override;
    void OnFirstRun() override;

protected:
    virtual SafeAreaPanel* FindPanel() const = 0;
    virtual void Fit(RectTransform& rect, const SafeAreaPanel& panel) const = 0;

private:
    Vec2 oriOffsetMin, oriOffsetMax, oriAncPos;
    Rect appliedArea;
};

// Moves a widget that lies on the whole screen into the safe area: at an edge it moves, stretched
// it shrinks.
class SafeAreaForcer : public SafeAreaFitter {
    COMPONENT(SafeAreaForcer, SafeAreaFitter, forceExtendY, forceSizeDeltaY, forceAddSizeDeltaY,
              forcePosY, forceAddPosY)

    bool forceExtendY = false;  // grows up to the edge instead of moving
    bool forceSizeDeltaY = false;
    float forceAddSizeDeltaY = 0;
    bool forcePosY = false;
    float forceAddPosY = 0;

protected:
    SafeAreaPanel* FindPanel() const override { return SafeAreaPanel::Instance; }
    void Fit(RectTransform& rect, const SafeAreaPanel& panel) const override;
};

// The other way round: takes a widget out of the safe area to the edges of the screen.
class SafeAreaIgnore : public SafeAreaFitter {
    COMPONENT(SafeAreaIgnore, SafeAreaFitter)

protected:
    SafeAreaPanel* FindPanel() const override {
        return object->GetComponentInParent<SafeAreaPanel>();
    }
    void Fit(RectTransform& rect, const SafeAreaPanel& panel) const override;
};
