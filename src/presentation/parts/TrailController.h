#pragma once

#include "engine/loop/Clock.h"
#include "engine/world/Trail.h"

// A trail that grows thin by the time its thing has flown.
class TrailController : public Component {
    COMPONENT(TrailController, Component, baseWidth, startWidthReduceTime, endWidthReduceTime)

    float baseWidth = 1;
    float startWidthReduceTime = 0, endWidthReduceTime = 0;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void SetWidth(float factor);

    Ref<Trail> _trailRenderer;
    float _width = 0;  // of the template
    float _remainStartWidthReduceTime = 0, _remainEndWidthReduceTime = 0;
};

// Keeps a thing that is used again from drawing a streak from where it ended last.
class TrailHelper : public Component {
    COMPONENT(TrailHelper, Component)

    Ref<Trail> trailRenderer;

    void OnCreated() override { trailRenderer = GetComponent<Trail>(); }
    void OnEnabled() override { trailRenderer->enabled = false; }
    void OnLateFrame() override {
        if (!trailRenderer->enabled)
            trailRenderer->enabled = true;
    }
};
