/*
 * Compares the number of found targets with needAmount by checkType.
 */
#include "battle/skills/SkillSelectCondition.h"

bool SkillSelectCondition::Check(const EntityList& targets) const {
    return ValueChecker::Check(checkType, double(targets.size()), needAmount);
}
