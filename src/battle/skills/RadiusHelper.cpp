/*
 * Lists the cells within a radius, nearest first, and keeps one list per radius for later calls.
 */
#include "battle/skills/RadiusHelper.h"

#include <algorithm>
#include <map>

RadiusHelper::RadiusHelper(int radius) {
    for (int x = -radius; x <= radius; ++x)
        for (int y = -radius; y <= radius; ++y) {
            // With radius 2 the cell (1, 1) gets 2 / 4 = 0.5 and stays, while (2, 1) gets 5 / 4
            // and is dropped. Radius 0 would divide by zero, so its single cell gets 0.
            float distance = radius ? float(x * x + y * y) / float(radius * radius) : 0;
            if (distance <= 1)
                elements.push_back({x, y, distance});
        }
    std::stable_sort(elements.begin(), elements.end(),
                     [](const auto& a, const auto& b) { return a.distance < b.distance; });
}

const RadiusHelper& RadiusHelper::GetRadiusHelper(int radius) {
    static std::map<int, RadiusHelper> helpers;
    auto found = helpers.find(radius);
    if (found == helpers.end())
        found = helpers.emplace(radius, RadiusHelper(radius)).first;
    return found->second;
}
