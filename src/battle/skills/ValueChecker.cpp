#include "battle/skills/ValueChecker.h"

#include "data/text/BigDouble.h"

bool ValueChecker::Check(CheckType type, double sourceAmount, double needAmount) {
    switch (type) {
        case CheckType::OrAbove:
            return sourceAmount >= needAmount;
        case CheckType::OrUnder:
            return sourceAmount <= needAmount;
        case CheckType::Exactly:
            return sourceAmount == needAmount;
        case CheckType::Above:
            return sourceAmount > needAmount;
        case CheckType::Under:
            return sourceAmount < needAmount;
    }
    return false;
}

bool ValueChecker::Check(CheckType type, const BigDouble& sourceAmount,
                         const BigDouble& needAmount) {
    // Both may be too large for a double, so 1 and 0 stand for the larger and the smaller.
    return Check(type, double(sourceAmount > needAmount), double(sourceAmount < needAmount));
}
