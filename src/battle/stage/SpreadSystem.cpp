/*
 * Pushes teammates apart when they stand too close, working on one list of lives for each team.
 * Callers enter and remove units by team index; a step first drops lives that are gone, then works
 * out a force for the units that can spread, and last moves those whose mover is off. A unit whose
 * mover is on just keeps the force in spreadForce. The stage's state can suspend the stepping, and
 * both lists are emptied when the component is destroyed.
 */
#include "battle/stage/SpreadSystem.h"

#include <algorithm>

#include "battle/skills/SectorEntity.h"
#include "battle/skills/SectorSystem.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SpreadSystem)

void SpreadSystem::OnCreated() {
    instance = this;
    BattleContext::Get().baseBoundMod = baseBoundMod;
    BattleContext::Get().moveBoundMod = moveBoundMod;
}

void SpreadSystem::OnDestroyed() { RemoveBattleCharacters(); }

void SpreadSystem::AddBattleCharacters(int teamIdx, AttributeContainer& unit) {
    battleLifes[size_t(teamIdx)].push_back(unit.life);
}

void SpreadSystem::RemoveBattleCharacters(int teamIdx, AttributeContainer& unit) {
    auto& lifes = battleLifes[size_t(teamIdx)];
    auto found = std::find(lifes.begin(), lifes.end(), unit.life);
    if (found != lifes.end())
        lifes.erase(found);
}

void SpreadSystem::RemoveBattleCharacters() {
    for (auto& lifes : battleLifes)
        lifes.clear();
}

void SpreadSystem::SetBattleCharacters(int teamIdx,
                                       const std::vector<Ref<AttributeContainer>>& units) {
    battleLifes[size_t(teamIdx)].clear();
    for (const auto& unit : units)
        AddBattleCharacters(teamIdx, *unit);
}

void SpreadSystem::OnStep() {
    if (StageSystem::instance && !StageSystem::instance->IsSpreadState())
        return;
    for (auto& lifes : battleLifes) {
        // Refs whose life is gone must leave first, since the pass below dereferences the entries
        // without a test.
        std::erase_if(lifes, [](const auto& life) { return !life; });
        SetSpreadObject(lifes);
    }
}

float SpreadSystem::RoomOf(const Life& unit) const {
    return unit.radius * baseBoundMod * (unit.attr->mover->enabled ? moveBoundMod : 1);
}

// What all neighbours together do to a unit; the nearer they are, the stronger.
Vec3 SpreadSystem::PushOf(const Life& unit) const {
    constexpr float nearest = 0.1f, strength = 1.5f, strongest = 10;
    float room = RoomOf(unit);
    Vec3 push;
    for (SectorEntity* entity : SectorSystem::instance->GetOverlappingSameTeamNotSpreadEntities(
             *unit.sectorEntity, unit.radius)) {
        const Life& other = *entity->life;
        float otherRoom = RoomOf(other);
        Vec3 way = (unit.Position() - other.Position()).Flat();
        // Both values are squares, which saves a root. With the default mods, two standing units
        // of radius 0.5 have room 0.75 each and touch below 1.5 squared, or 2.25. At distance 1
        // the force is (1 - 1/2.25) * 1.5, about 0.83; times 0.75 that is about 0.63, which the
        // final limit cuts to 0.1.
        float distance = way.SquaredLength(), touching = (room + otherRoom) * (room + otherRoom);
        if (distance >= touching)
            continue;
        // Two on the very same spot part in any direction.
        if (way == Vec3{})
            way = {Random::rules.Range(-1.0f, 1.0f), 0, Random::rules.Range(-1.0f, 1.0f)};
        float force = (1 / std::max(distance, nearest) - 1 / touching) * strength;
        push += way.Normalized() * (otherRoom * std::min(force, strongest));
    }
    if (push.SquaredLength() > maxSpreadForce * maxSpreadForce)
        push = push.Normalized() * maxSpreadForce;
    return push;
}

void SpreadSystem::SetSpreadObject(const std::vector<Ref<Life>>& lifes) const {
    for (const auto& unit : lifes) {
        unit->spreadObject = nullptr;
        unit->spreadForce = {};
    }
    // The forces of the whole team are computed before anyone moves, so the result does not depend
    // on the order of the list.
    for (const auto& unit : lifes)
        if (unit->CanSpread())
            unit->spreadForce = PushOf(*unit);
    for (const auto& unit : lifes) {
        Mover& mover = *unit->attr->mover;
        if (mover.enabled || Near(unit->spreadForce, {}) || !unit->CanSpread())
            continue;
        mover.SetPosition(Mover::ClampWorldPos(unit->Position() + unit->spreadForce), true);
        // Position() is read again after the move, so the destination becomes the new spot and not
        // the one just left.
        mover.SetDestination(unit->Position());
    }
}
