/*
 * Takes one measure of the target, chosen by type, and compares it with needAmount in the way
 * checkType names.
 */
#include "battle/skills/RequireChecker.h"

#include "battle/skills/SectorEntity.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"

bool RequireChecker::Check(const SectorEntity& owner, const SectorEntity& target) const {
    double measure = 0;
    switch (type) {
        case Type::Duration:
            // Only the presence of the named object counts here; checkType and needAmount play no
            // part.
            return target.object->Find(durationName) != nullptr;
        case Type::Resource:
            measure = target.life->lifeRate;
            break;
        case Type::Distance:
            measure = Distance(target.Position(), owner.Position());
            break;
        case Type::CoolSkillCount:
            measure = target.life->attr->skillUser->GetCoolSkillCount();
            break;
    }
    return ValueChecker::Check(checkType, measure, needAmount);
}
