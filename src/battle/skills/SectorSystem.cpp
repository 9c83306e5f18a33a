/*
 * Keeps the units of the battlefield in a grid, with one layer for each SectorType, and finds
 * neighbours by walking the cells around a unit. SectorEntity keeps the cells up to date through
 * Add, Remove and UpdateIdx. The searches share ForEachCell, which follows the order of a
 * RadiusHelper, and differ in whom they skip and when they stop. Cells hold plain pointers, so a
 * unit has to be removed before it is destroyed. Init empties all layers and therefore belongs
 * before the first Add.
 */
#include "battle/skills/SectorSystem.h"

#include <algorithm>
#include <limits>

#include "battle/stage/BackgroundItem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SectorSystem)

namespace {
constexpr int sightInCells = 23;

// The own cell, then its four sides, then the corners. Only this order matters to ForEachCell,
// which does not read the distances.
const RadiusHelper& NineCells() {
    static const RadiusHelper helper({{0, 0, 0},
                                      {1, 0, 1},
                                      {-1, 0, 1},
                                      {0, 1, 1},
                                      {0, -1, 1},
                                      {1, 1, 1.414f},
                                      {1, -1, 1.414f},
                                      {-1, 1, 1.414f},
                                      {-1, -1, 1.414f}});
    return helper;
}

// A unit without a mover counts as standing. With a baseBoundMod of 0.8 and a moveBoundMod of 0.5,
// a radius of 1 gives 0.8 at rest and 0.4 while the mover is enabled.
float BoundOf(float radius, const Mover* mover) {
    const BattleContext& battle = BattleContext::Get();
    return radius * battle.baseBoundMod * (mover && mover->enabled ? battle.moveBoundMod : 1);
}
}  // namespace

void SectorSystem::OnCreated() {
    instance = this;
    Init();
}

void SectorSystem::Init() {
    BackgroundItem* background = BackgroundItem::Active();
    if (!background) {
        // Without a background the grid spans 130 cells of side 2, thus 260 each way, with the
        // world's origin in its middle.
        Init(130, 130, 65, 65);
        return;
    }
    constexpr float unit = SectorEntity::unit;
    auto [min, max] = background->Ground();
    // Ground from x -20 to 20 gives 40 / 2 + 1 = 21 columns and a shift of 10, so its edges fall
    // into cells 0 and 20.
    Init(int((max.x - min.x) / unit) + 1, int((max.z - min.z) / unit) + 1, int(-min.x / unit),
         int(-min.z / unit));
}

void SectorSystem::Init(int newColumns, int newRows, int newModColumn, int newModRow) {
    // At least one cell must exist, or the clamp in CellAt would have no valid range.
    columns = std::max(newColumns, 1);
    rows = std::max(newRows, 1);
    modColumn = newModColumn;
    modRow = newModRow;
    for (auto& layer : layers)
        layer.assign(size_t(columns) * rows, {});
}

// A unit outside the ground is kept in the nearest cell of the edge. Add and Remove clamp alike,
// so its entry is found again by the same unclamped indices.
SectorSystem::Cell& SectorSystem::CellAt(Type type, int posX, int posY) {
    posX = std::clamp(posX, 0, columns - 1);
    posY = std::clamp(posY, 0, rows - 1);
    return layers[int(type)][size_t(posX) * rows + posY];
}

void SectorSystem::Add(Type type, int posX, int posY, SectorEntity& entity) {
    CellAt(type, posX, posY).push_back(&entity);
}

bool SectorSystem::Remove(Type type, int posX, int posY, SectorEntity& entity) {
    // The clamp would turn notPlaced into the last column, hence the check before it. The result
    // tells whether an entry was really taken out, which ChangeType relies on.
    return posX != SectorEntity::notPlaced && std::erase(CellAt(type, posX, posY), &entity) > 0;
}

void SectorSystem::UpdateIdx(Type type, int fromX, int fromY, int toX, int toY,
                             SectorEntity& entity) {
    if (fromX == toX && fromY == toY)
        return;
    Remove(type, fromX, fromY, entity);
    Add(type, toX, toY, entity);
}

template <class Visit>
void SectorSystem::ForEachCell(Type type, int posX, int posY, const RadiusHelper& helper,
                               Visit visit) const {
    // Cells beyond the grid are skipped instead of clamped, so that no edge cell is visited twice.
    // A visit that returns false ends the walk.
    for (const auto& element : helper.elements) {
        int x = posX + element.x, y = posY + element.y;
        if (x >= 0 && y >= 0 && x < columns && y < rows &&
            !visit(layers[int(type)][size_t(x) * rows + y]))
            return;
    }
}

SectorEntity* SectorSystem::GetNearestEnemy(Type type, const SectorEntity& entity) const {
    int team = entity.life->attr->teamIdx;
    SectorEntity* nearest = nullptr;
    // Takes the first enemy in the nearest cell that has one. Distances inside a cell are not
    // compared, so the result is the nearest by cells, not by exact position.
    ForEachCell(type, entity.x, entity.y, RadiusHelper::GetRadiusHelper(sightInCells),
                [&](const Cell& cell) {
                    for (SectorEntity* other : cell)
                        if (other != &entity && other->life->attr->teamIdx != team) {
                            nearest = other;
                            return false;
                        }
                    return true;
                });
    return nearest;
}

void SectorSystem::GetEntitiesByDistance(Type type, int posX, int posY, const RadiusHelper& helper,
                                         std::vector<SectorEntity*>& list) const {
    ForEachCell(type, posX, posY, helper, [&](const Cell& cell) {
        list.insert(list.end(), cell.begin(), cell.end());
        return true;
    });
}

// The result is a shared list that the next call overwrites; use it up or copy it before asking
// again.
const std::vector<SectorEntity*>& SectorSystem::GetOverlappingSameTeamNotSpreadEntities(
    const SectorEntity& entity, float radius) {
    float own = BoundOf(radius, entity.mover);
    int team = entity.life->attr->teamIdx;
    tempListForSpread.clear();
    ForEachCell(Type::Normal, entity.x, entity.y, NineCells(), [&](const Cell& cell) {
        for (SectorEntity* other : cell) {
            if (other == &entity || other->life->attr->teamIdx != team)
                continue;
            float reach = own + BoundOf(other->life->radius, other->mover);
            // Compares squares to spare the root: bounds of 0.5 and 0.7 give a reach of 1.2, so
            // the squared distance must be below 1.44.
            if ((other->Position() - entity.Position()).SquaredLength() < reach * reach)
                tempListForSpread.push_back(other);
        }
        return true;
    });
    return tempListForSpread;
}

// Drops the entity itself, the other team and whoever has a spreadObject already. Those left keep
// their order from the centre outwards.
SectorSystem::Cell SectorSystem::FriendsNotSpread(Type type, const SectorEntity& entity,
                                                  const RadiusHelper& helper) const {
    Cell friends;
    GetEntitiesByDistance(type, entity.x, entity.y, helper, friends);
    std::erase_if(friends, [&](const SectorEntity* other) {
        return other == &entity || other->life->attr->teamIdx != entity.life->attr->teamIdx ||
               other->life->spreadObject;
    });
    return friends;
}

// The limit is a squared distance despite its name: 9 finds friends closer than 3. It shrinks to
// the best match so far, so the last one kept is the nearest.
SectorEntity* SectorSystem::GetOverlappingSameTeamNotSpreadEntity(const SectorEntity& entity,
                                                                  float radiusSqrt) const {
    // Gives 4 / 2 = 2 cells around, so even an unlimited distance searches no farther than that.
    constexpr int cellsAround = int(4 / SectorEntity::unit);
    SectorEntity* nearest = nullptr;
    for (SectorEntity* other :
         FriendsNotSpread(Type::Normal, entity, RadiusHelper::GetRadiusHelper(cellsAround)))
        if (float distance = (other->Position() - entity.Position()).SquaredLength();
            distance < radiusSqrt) {
            radiusSqrt = distance;
            nearest = other;
        }
    return nearest;
}

SectorEntity* SectorSystem::GetNearestSameTeamNotSpreadEntity(Type type,
                                                              const SectorEntity& entity) const {
    // Any value but zero compares real distances; zero makes do with cells, which is coarser but
    // needs no positions.
    if (searchNearestType != 0)
        return GetOverlappingSameTeamNotSpreadEntity(entity, std::numeric_limits<float>::max());
    static const RadiusHelper ownCell(std::vector<RadiusHelperElement>{{0, 0, 0}});
    static const RadiusHelper nextCells({{1, 0, 1}, {-1, 0, 1}, {0, 1, 1}, {0, -1, 1}});
    // A friend in the same cell goes first. Only when there is none is one drawn at random from
    // the four side cells; the corners are left out.
    if (Cell friends = FriendsNotSpread(type, entity, ownCell); !friends.empty())
        return friends.front();
    Cell friends = FriendsNotSpread(type, entity, nextCells);
    return friends.empty() ? nullptr : friends[Random::rules.Range(0, int(friends.size()))];
}
