/*
 * Sets a part of a light by name; a name that matches nothing leaves the light as it was and gives
 * false.
 */
#include "engine/gfx/PlaceLight.h"

#include <utility>

bool PlaceLight::Set(std::string_view what, Vec3 value) {
    if (what == "fog") {
        hazeNear = value.x, hazeFar = value.y, hazeStrength = value.z;
        return true;
    }
    if (what == "radius") {
        poolRadius = value.x;
        return true;
    }
    // bounce, deep, shadow, line and towardsSun are not in this table, so their names give false.
    for (auto [name, color] : {std::pair{"haze", &haze},
                               {"sun", &sun},
                               {"sky", &sky},
                               {"rim", &rim},
                               {"pool", &pool},
                               {"edge", &edge}})
        if (what == name) {
            *color = value;
            return true;
        }
    return false;
}
