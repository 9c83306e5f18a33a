#pragma once

#include "battle/skills/TargetSearcher.h"

// Finds units in a circle or cone.
struct TargetSearcherCircle : TargetSearcher {
    FIELDS_WITH_BASE(TargetSearcherCircle, TargetSearcher, radius, angle, additionalTargets)

    struct CircleInfo {
        FIELDS(CircleInfo, radius, angle)
        float radius = 10;  // every circle takes the searcher's
        float angle = 360;
    };

    float radius = 10;
    float angle = 360;  // below 360 a cone around the searcher's front
    std::vector<CircleInfo> additionalTargets;

    // Fills `results`, nearest cells first. A melee search measures to the edge of the body.
    // Whether a unit is a valid target is for the caller to ask.
    void SearchFromSector(const SectorEntity* searcher, Vec3 position, EntityList& results,
                          bool isMeleeSearch) const;
    void Search(const SectorEntity* searcher, Vec3 position, EntityList& results,
                bool isMeleeSearch) const {
        SearchFromSector(searcher, position, results, isMeleeSearch);
    }

private:
    void SearchFromSectorInternal(const SectorEntity* searcher, Vec3 position, EntityList& results,
                                  float coneAngle, bool checkDuplication, bool isMeleeSearch) const;
};
