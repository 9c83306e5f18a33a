#pragma once

#include <vector>

#include "engine/scene/Component.h"

class AttributeContainer;
class Life;
class Mover;
class SectorEntity;

using EntityList = std::vector<Ref<SectorEntity>>;

// A layer of the grid: those who live and those who lie.
ENUM(SectorType, Normal, Dead)

// A unit's place in the grid of the battlefield.
class SectorEntity : public Component {
    COMPONENT(SectorEntity, Component)

    static constexpr float unit = 2;  // side of a cell
    static constexpr int notPlaced = 99999999;

    int x = notPlaced;
    int y = notPlaced;
    SectorType type = SectorType::Normal;
    Ref<Life> life;
    Ref<Mover> mover;

    static int GetFogUnitX(float worldX);
    static int GetFogUnitY(float worldZ);
    void ChangeType(SectorType layer);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnUpdatePosition(Mover& moved);
    void OnDie(Life&) { ChangeType(SectorType::Dead); }
    void OnResurrect(Life&) { ChangeType(SectorType::Normal); }
};
