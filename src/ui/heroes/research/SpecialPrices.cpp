/*
 * Prices the next special level by the total reached so far, and adds those prices up for a
 * refund.
 */
#include "ui/heroes/research/SpecialPrices.h"

#include <climits>
#include <cmath>

double SpecialPrices::Next(int totalLevel) {
    // The whole-number division raises the factor only every ten levels. A total of 0 gives 100, 1
    // gives 150, and 20 gives 1331 + 100 = 1431.
    return std::floor(std::pow(1.154, totalLevel / 10) * 50 * totalLevel) + 100;
}

double SpecialPrices::PaidFor(int totalLevel) {
    double sum = 0;
    // Each level was paid at the total before it: two levels cost 100 + 150 = 250.
    for (int level = 0; level < totalLevel; ++level)
        sum += Next(level);
    return sum;
}

std::optional<int> SpecialPrices::Refund(int darkMatter, int totalLevel) {
    double paid = PaidFor(totalLevel);
    // The sum is compared as a double, so it can't overflow, and only an amount that fits is
    // turned into an int.
    return darkMatter + paid <= INT_MAX ? std::optional(int(paid)) : std::nullopt;
}
