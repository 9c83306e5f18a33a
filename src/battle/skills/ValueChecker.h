#pragma once

#include "engine/base/Enums.h"

class BigDouble;

// The one way in which conditions compare a measure with what they need.
class ValueChecker {
public:
    ENUM_MEMBER(CheckType, OrAbove, OrUnder, Exactly, Above, Under)
    static bool Check(CheckType type, double sourceAmount, double needAmount);
    static bool Check(CheckType type, const BigDouble& sourceAmount, const BigDouble& needAmount);
};
