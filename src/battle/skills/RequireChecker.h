#pragma once

#include <string>

#include "battle/skills/ValueChecker.h"
#include "engine/base/Fields.h"

class SectorEntity;

// A further demand on a target: its life, distance, cooling skills, or an effect that it carries.
struct RequireChecker {
    FIELDS(RequireChecker, type, checkType, needAmount, durationName)
    ENUM_MEMBER(Type, Resource, Distance, Duration, CoolSkillCount)

    Type type = Type::Resource;
    ValueChecker::CheckType checkType = ValueChecker::CheckType::OrAbove;
    float needAmount = 0;
    std::string durationName;  // an effect object on the target: "TEMPLATE(Clone)"

    bool Check(const SectorEntity& owner, const SectorEntity& target) const;
};
