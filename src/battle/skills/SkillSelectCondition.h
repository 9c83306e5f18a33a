#pragma once

#include "battle/skills/SectorEntity.h"
#include "battle/skills/ValueChecker.h"
#include "engine/base/Fields.h"

// Lets a skill wait until it finds enough targets.
struct SkillSelectCondition {
    FIELDS(SkillSelectCondition, type, checkType, needAmount)
    ENUM_MEMBER(Type, TargetCount)

    Type type = Type::TargetCount;
    ValueChecker::CheckType checkType = ValueChecker::CheckType::OrAbove;
    float needAmount = 1;

    bool Check(const EntityList& targets) const;
};
