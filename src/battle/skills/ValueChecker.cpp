#include "battle/skills/ValueChecker.h"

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
