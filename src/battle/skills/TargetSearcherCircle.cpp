/*
 * Collects units around a place in two stages: the sector grid gives candidates from nearby cells,
 * then exact distance and cone tests thin them out. The main angle is searched first, then one
 * pass for each additional entry, into the same list.
 */
#include "battle/skills/TargetSearcherCircle.h"

#include <algorithm>
#include <cmath>

#include "battle/skills/SectorSystem.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/Life.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

namespace {
float AngleBetween(Vec3 a, Vec3 b) {
    float lengths = std::sqrt(a.SquaredLength() * b.SquaredLength());
    // A unit on the very spot has no direction; 0 counts it as straight ahead.
    if (lengths < 1e-15f)
        return 0;
    // Rounding can push the quotient past 1, where acos gives no number.
    return std::acos(Clamp(Dot(a, b) / lengths, -1, 1)) * RadiansToDegrees;
}
}  // namespace

void TargetSearcherCircle::SearchFromSector(const SectorEntity* searcher, Vec3 position,
                                            EntityList& results, bool isMeleeSearch) const {
    results.clear();
    SearchFromSectorInternal(searcher, position, results, angle, false, isMeleeSearch);
    for (const CircleInfo& circle : additionalTargets)
        SearchFromSectorInternal(searcher, position, results, circle.angle, true, isMeleeSearch);
}

void TargetSearcherCircle::SearchFromSectorInternal(const SectorEntity* searcher, Vec3 position,
                                                    EntityList& results, float coneAngle,
                                                    bool checkDuplication,
                                                    bool isMeleeSearch) const {
    static std::vector<SectorEntity*> found;
    found.clear();
    // The division drops the fraction, so spare cells are added; the tests below remove the
    // surplus.
    SectorSystem::instance->GetEntitiesByDistance(
        SectorType(targetCondition.targetState), SectorEntity::GetFogUnitX(position.x),
        SectorEntity::GetFogUnitY(position.z),
        RadiusHelper::GetRadiusHelper(int(radius / SectorEntity::unit) + 2), found);
    for (SectorEntity* entity : found) {
        Vec3 way = entity->Position() - position;
        // Below zero the body covers the place itself.
        float distance = isMeleeSearch ? way.Length() - entity->life->radius : way.SquaredLength();
        // With radius 3, a body of 0.5 at 3.4 passes a melee search (2.9) but not the other (11.56
        // > 9).
        if (distance > (isMeleeSearch ? radius : radius * radius))
            continue;
        // Half to each side: an angle of 90 admits up to 45. A null searcher has no front, so the
        // whole circle counts.
        if (coneAngle < 360 && searcher && distance >= 0 &&
            AngleBetween(searcher->object->Forward().Flat(), way.Flat()) > coneAngle / 2)
            continue;
        if (checkDuplication && std::find(results.begin(), results.end(), entity) != results.end())
            continue;
        results.push_back(entity);
    }
}
