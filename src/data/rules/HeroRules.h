#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "core/io/Json.h"
#include "data/enums/Rank.h"

namespace HeroRules {

constexpr int FirstStars(Rank rank) {
    return rank >= Rank::uncommon && rank <= Rank::legend ? int(rank) + 1 : 1;
}

// Teams by name, as game and server send them to each other: an empty place is null.
Json TeamsJson(const OrderedMap<std::string, std::vector<std::string>>& teams);

}  // namespace HeroRules
