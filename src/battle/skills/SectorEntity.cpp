/*
 * Keeps a unit's entry in the grid in step with its place and its life. Enabling adds it to the
 * Normal layer, each move carries it to its new cell, death and resurrection swap the layer, and
 * disabling takes it out. The stored type, x and y must name the cell that holds the entry,
 * because removal looks only there.
 */
#include "battle/skills/SectorEntity.h"

#include "battle/skills/SectorSystem.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(SectorEntity)

int SectorEntity::GetFogUnitX(float worldX) {
    // A world x of -1 with a modColumn of 65 gives int(64.5) = 64. Casting before the shift would
    // round towards zero and give 65, the cell right of the origin.
    return int(worldX / unit + float(SectorSystem::instance->modColumn));
}
int SectorEntity::GetFogUnitY(float worldZ) {
    return int(worldZ / unit + float(SectorSystem::instance->modRow));
}

void SectorEntity::OnCreated() {
    mover = GetComponent<Mover>();
    life = GetComponent<Life>();
    life->eventDie.Add(this, &SectorEntity::OnDie);
    life->eventResurrect.Add(this, &SectorEntity::OnResurrect);
}

void SectorEntity::OnEnabled() {
    type = SectorType::Normal;
    Vec3 position = Position();
    x = GetFogUnitX(position.x);
    y = GetFogUnitY(position.z);
    SectorSystem::instance->Add(type, x, y, *this);
    mover->eventMove.Add(this, &SectorEntity::OnUpdatePosition);
}

void SectorEntity::OnDisabled() {
    if (SectorSystem::instance)
        SectorSystem::instance->Remove(type, x, y, *this);
    x = y = notPlaced;
    if (mover)
        mover->eventMove.Remove(this, &SectorEntity::OnUpdatePosition);
}

void SectorEntity::OnUpdatePosition(Mover& moved) {
    Vec3 position = moved.Position();
    int newX = GetFogUnitX(position.x), newY = GetFogUnitY(position.z);
    SectorSystem::instance->UpdateIdx(type, x, y, newX, newY, *this);
    x = newX;
    y = newY;
}

void SectorEntity::ChangeType(SectorType layer) {
    // A unit that is not in the grid fails the removal and keeps its layer, so a change of life
    // cannot add it.
    if (type == layer || !SectorSystem::instance ||
        !SectorSystem::instance->Remove(type, x, y, *this))
        return;
    type = layer;
    SectorSystem::instance->Add(type, x, y, *this);
}
