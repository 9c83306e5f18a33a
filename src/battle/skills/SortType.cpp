/*
 * Reorders a list of units in place by one measured figure. Each figure is taken once into a side
 * list of pairs, which is sorted and then written back over the entities.
 */
#include "battle/skills/SortType.h"

#include <algorithm>

#include "battle/units/Life.h"
#include "core/collections/ListExtensions.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

namespace {
double Measure(const SectorEntity& entity, SortType type, Vec3 from) {
    switch (type) {
        case SortType::Distance:
            // The square orders just as the length does and needs no root.
            return (entity.Position() - from).SquaredLength();
        case SortType::LifeRate:
            return entity.life->lifeRate;
        case SortType::Power:
            return entity.life->attr->GetPower();
        case SortType::MaxLife:
            return entity.life->maxLife;
        case SortType::PhysicalArmor:
        case SortType::MagicalArmor:
            // Both armour types read this one stat.
            return entity.life->attr->GetStatValue(AttributeType::armor);
        default:
            return 0;
    }
}
}  // namespace

void SortEntities(EntityList& entities, SortType type, int sortOrder, Vec3 from) {
    if (type == SortType::Random) {
        ListExtensions::Shuffle(entities);
        return;
    }
    if (type == SortType::None)
        return;
    // Static so that its memory is reused; it still holds the pairs of the last call and must be
    // cleared first.
    static std::vector<std::pair<double, Ref<SectorEntity>>> order;
    order.clear();
    for (const auto& entity : entities)
        order.emplace_back(Measure(*entity, type, from), entity);
    std::stable_sort(order.begin(), order.end(), [&](const auto& a, const auto& b) {
        return sortOrder == 0 ? a.first < b.first : a.first > b.first;
    });
    for (size_t i = 0; i < order.size(); ++i)
        entities[i] = order[i].second;
}
