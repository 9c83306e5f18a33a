/*
 * Writes each team as an array under its name. Empty places are written too, so later heroes keep
 * their positions.
 */
#include "data/rules/HeroRules.h"

Json HeroRules::TeamsJson(const OrderedMap<std::string, std::vector<std::string>>& teams) {
    Json json = Json::Object();
    for (const auto& [name, team] : teams) {
        Json places = Json::Array();
        for (const std::string& hero : team)
            places.Add(hero.empty() ? Json() : Json(hero));
        json.Set(name, std::move(places));
    }
    return json;
}
