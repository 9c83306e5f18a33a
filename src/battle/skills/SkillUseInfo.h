#pragma once

#include <string>

#include "battle/skills/SkillType.h"
#include "data/enums/Element.h"

// Reach of a use, one bit each. A record without a bit passes no filter.
ENUM(RangeType, Melee = 1, Range = 2, Any = 65535)
constexpr bool HasCommonBit(RangeType a, RangeType b) { return (int(a) & int(b)) != 0; }

// One use of a skill: what kind of blow it is, how strong and how fast. The skill fills it at each
// start. Creators may write into the one they are given; whoever keeps it keeps a copy.
struct SkillUseInfo {
    std::string skillName;  // the name of the skill's object
    AttackType attackType = AttackType::none;
    SkillType skillType = SkillType::Basic;
    Element element = Element::none;
    RangeType rangeType{};
    int applyedSkillLevel = 1;
    int createIdx = 0;  // which creator of its list is running
    double valueRate = 1;
    float haste = 1;
    float radiusRateForFx = 1;
    bool canReflex = false;
    bool isHarmful = false;
    bool canParry = false;
    bool canDodge = false;
    bool canSplash = false;
    bool canEvent = true;
    bool isCritical = false;
    bool isPassive = false;
    bool isDrain = false;
    bool isPeriodic = false;
    bool isInstantApply = false;
    bool ignoreArmor = false;
    bool applyPeriodicHaste = false;
    int duplicateCount = 1;
    double damagedValue = 0;  // what the last blow of this record dealt
    float additionalCriticalRate = 0;
    int channelingIdx = 0;  // which creation of the use: 0 for the first
    float shotAngle = 0;
    float shotRotation = 0;
    std::string eventSkillName;  // the skill that set off an effect waiting for one
};

// What every creator is told about the use it serves.
using CreateInfo = SkillUseInfo;
