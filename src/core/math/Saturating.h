#pragma once

#include <cmath>
#include <concepts>
#include <limits>

// Whole numbers that stop at the limits of their type instead of running over.
template <std::signed_integral T>
T SaturatedSum(T a, T b) {
    T sum;
    if (!__builtin_add_overflow(a, b, &sum))
        return sum;
    return b > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}

// Without its fraction; 0 for what is no number.
template <std::signed_integral T>
T Truncated(double value) {
    if (std::isnan(value))
        return 0;
    if (value <= double(std::numeric_limits<T>::min()))
        return std::numeric_limits<T>::min();
    if (value >= double(std::numeric_limits<T>::max()))
        return std::numeric_limits<T>::max();
    return T(value);
}
