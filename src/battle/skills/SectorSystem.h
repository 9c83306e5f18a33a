#pragma once

#include <vector>

#include "battle/skills/RadiusHelper.h"
#include "battle/skills/SectorEntity.h"

// The grid of the battlefield: who stands near whom, without asking everybody.
class SectorSystem : public Component {
    COMPONENT(SectorSystem, Component, searchNearestType)

    using Type = SectorType;
    inline static Ref<SectorSystem> instance;

    int searchNearestType = 0;  // 0: any friend in the next cells will do; else the very nearest
    int columns = 0, rows = 0;
    int modColumn = 0, modRow = 0;

    // Sizes and empties the grid from the active background, before units are placed.
    void Init();
    void Init(int columns, int rows, int modColumn, int modRow);

    // A cell outside the grid counts as the nearest one inside.
    void Add(Type type, int posX, int posY, SectorEntity& entity);
    bool Remove(Type type, int posX, int posY, SectorEntity& entity);
    void UpdateIdx(Type type, int fromX, int fromY, int toX, int toY, SectorEntity& entity);

    SectorEntity* GetNearestEnemy(Type type, const SectorEntity& entity) const;
    // Adds the members of the helper's cells, nearest cells first.
    void GetEntitiesByDistance(Type type, int posX, int posY, const RadiusHelper& helper,
                               std::vector<SectorEntity*>& list) const;
    // Valid until the next search for overlaps.
    const std::vector<SectorEntity*>& GetOverlappingSameTeamNotSpreadEntities(
        const SectorEntity& entity, float radius);
    // A friend that is not being spread: the nearest within a squared distance, or a near one.
    SectorEntity* GetOverlappingSameTeamNotSpreadEntity(const SectorEntity& entity,
                                                        float radiusSqrt) const;

    void OnCreated() override;

    // --- no caller in the game yet
    SectorEntity* GetNearestSameTeamNotSpreadEntity(Type type, const SectorEntity& entity) const;

private:
    using Cell = std::vector<SectorEntity*>;
    Cell& CellAt(Type type, int posX, int posY);
    // Visits the cells of the helper that lie in the grid, until one answers false.
    template <class Visit>
    void ForEachCell(Type type, int posX, int posY, const RadiusHelper& helper, Visit visit) const;

    Cell FriendsNotSpread(Type type, const SectorEntity& entity, const RadiusHelper& helper) const;

    std::vector<Cell> layers[2];
    std::vector<SectorEntity*> tempListForSpread;
};
