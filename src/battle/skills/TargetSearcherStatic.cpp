/*
 * Turns a target rule into a list of units. Single rules append the unit as given, without asking
 * whether it is valid. Circle rules clear the list, search around a centre and pass the finds
 * through CheckValid, which judges them from the view of the acting entity, not of the centre.
 */
#include "battle/skills/TargetSearcherStatic.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

void TargetSearcherStatic::GetTarget(TargetType targetType, SectorEntity* entity,
                                     SectorEntity* target, SectorEntity* sender,
                                     Vec3 targetPosition,
                                     const TargetSearcherCircle& targetSearcher,
                                     EntityList& targetList, bool isMeleeSearch) {
    auto addSingle = [&](SectorEntity* unit) {
        if (unit)
            targetList.push_back(unit);
    };
    auto addCircle = [&](SectorEntity* center, Vec3 position, bool withCenter) {
        targetSearcher.Search(center, position, targetList, isMeleeSearch);
        // Taken out before the limit is applied, so that the centre uses up no place in it.
        if (!withCenter)
            std::erase(targetList, center);
        CheckValid(entity, center, targetSearcher, targetList);
    };
    switch (targetType) {
        case TargetType::Target:
            addSingle(target);
            break;
        case TargetType::Self:
            addSingle(entity);
            break;
        case TargetType::Sender:
            addSingle(sender);
            break;
        case TargetType::TargetSplash:
        case TargetType::TargetSplashExceptTarget:
            // Works without a target too: the position is given, and the cone test is skipped for
            // a null centre.
            addCircle(target, targetPosition, targetType == TargetType::TargetSplash);
            break;
        case TargetType::SelfSplash:
        case TargetType::SelfSplashExceptSelf:
            addCircle(entity, entity->Position(), targetType == TargetType::SelfSplash);
            break;
        case TargetType::SenderSplash:
        case TargetType::SenderSplashExceptSender:
            // Its position is read, so a missing sender must add nobody.
            if (sender)
                addCircle(sender, sender->Position(), targetType == TargetType::SenderSplash);
            break;
    }
}

void TargetSearcherStatic::CheckValid(const SectorEntity* self, const SectorEntity* splashTarget,
                                      const TargetSearcher& targetSearcher,
                                      EntityList& targetList) {
    std::erase_if(targetList,
                  [&](const auto& unit) { return !targetSearcher.IsValidTarget(self, unit); });
    int limit = targetSearcher.targetLimitCount;
    // A list within the limit stays in the order of the search.
    if (limit <= 0 || int(targetList.size()) <= limit)
        return;
    // The sort serves the cut: of 5 valid units with limit 3, Distance and order 0 keep the 3
    // nearest to the centre.
    SortEntities(targetList, targetSearcher.sortTypeForTargetLimit,
                 targetSearcher.sortOrderForTargetLimit,
                 splashTarget ? splashTarget->Position() : self->Position());
    targetList.resize(limit);
}
