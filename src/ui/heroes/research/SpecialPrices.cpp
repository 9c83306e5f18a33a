#include "ui/heroes/research/SpecialPrices.h"

#include <algorithm>
#include <climits>
#include <cmath>

double SpecialPrices::Next(int totalLevel) {
    return std::floor(std::pow(1.154, totalLevel / 10) * 50 * totalLevel) + 100;
}

double SpecialPrices::PaidFor(int totalLevel) {
    double sum = 0;
    for (int level = 0; level < totalLevel; ++level)
        sum += Next(level);
    return sum;
}

int SpecialPrices::AfterRefund(int darkMatter, int totalLevel) {
    return int(std::min(darkMatter + PaidFor(totalLevel), double(INT_MAX)));
}
