#pragma once

#include <vector>

struct RadiusHelperElement {
    int x, y;
    float distance;  // squared, as a share of the radius'
};

// The cells of a circle, from its centre outwards.
class RadiusHelper {
public:
    explicit RadiusHelper(int radius);
    explicit RadiusHelper(std::vector<RadiusHelperElement> elements)
        : elements(std::move(elements)) {}

    std::vector<RadiusHelperElement> elements;

    static const RadiusHelper& GetRadiusHelper(int radius);
};
