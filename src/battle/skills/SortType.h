#pragma once

#include "battle/skills/SectorEntity.h"
#include "engine/base/Enums.h"
#include "engine/math/Vec.h"

ENUM(SortType, Distance, LifeRate, Random, Power, MaxLife, PhysicalArmor, MagicalArmor, None)

// Orders units by a figure of theirs, smallest first with `sortOrder` 0, else greatest first.
// Equal units keep their order. Distances are measured from `from`; Random shuffles.
void SortEntities(EntityList& entities, SortType type, int sortOrder, Vec3 from);
