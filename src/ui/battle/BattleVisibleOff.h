#pragma once

#include "engine/scene/SceneObject.h"

// Hides its object during a battle between two teams of heroes.
class BattleVisibleOff : public Component {
    COMPONENT(BattleVisibleOff, Component)

    void OnCreated() override;
};
