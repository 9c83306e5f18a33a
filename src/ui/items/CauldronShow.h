#pragma once

#include "engine/ui/UiParticles.h"

class AlchemistInfoPanel;

// The picture beside the alchemy: gear floats over a cauldron and falls in when something is sold.
class CauldronShow : public Component {
    COMPONENT(CauldronShow, Component, panel, gear, mouth, cauldron, splash)
    REQUIRED(panel, gear, mouth, cauldron, splash)

    Ref<AlchemistInfoPanel> panel;
    std::vector<Ref<Graphic>> gear;
    Ref<SceneObject> mouth;  // where the gear falls to; a sibling with the same anchors
    Ref<SceneObject> cauldron;
    Ref<UiParticles> splash;

    void OnCreated() override;
    void OnFrame() override;

private:
    void Swallow();

    std::vector<Vec2> homes;
    double soldAt = -10;
};
