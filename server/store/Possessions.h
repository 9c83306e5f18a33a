#pragma once

#include <array>
#include <optional>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"
#include "server/store/Database.h"

namespace server {

struct Hero {
    FIELDS(Hero, characterIdx, uniqueId, level, grade, exp, equippedSkill1, equippedSkill2,
           equippedSkill3, abilities, abilityLockedInfos, upgrades)
    int64_t characterIdx = 0;
    std::string uniqueId;
    int level = 1, grade = 1;
    int64_t exp = 0;
    int equippedSkill1 = 0, equippedSkill2 = 0, equippedSkill3 = 0;
    OrderedMap<std::string, double> abilities;
    std::array<int, 6> abilityLockedInfos{};
    OrderedMap<std::string, int> upgrades;
};

struct Item {
    FIELDS(Item, idx, uniqueId, characterIdx, count, level, modifies, breakthrough)
    int64_t idx = 0;
    std::string uniqueId;
    int64_t characterIdx = 0;  // of the hero who wears it
    int count = 0;             // 0: a free place
    int level = 0;
    std::vector<double> modifies;
    int breakthrough = 0;
};

struct Quest {
    FIELDS(Quest, level, count)
    int level = 0, count = 0;
};

// One player's heroes, items, quests and upgrades. Each is a row, so that a save touches only what
// has changed.
class Possessions {
public:
    Possessions(Database& db, int userIdx) : db(db), userIdx(userIdx) {}

    std::optional<Hero> FindHero(const std::string& uniqueId) const;
    // One without a number gets the next; returns the number.
    int64_t Put(Hero hero);
    // Nobody has fewer stars than a recruit of the same rank, which may have risen since.
    void RaiseStars();
    void Put(int place, Item item);
    // The stack of a material with its place; the larger one if there are two.
    std::optional<std::pair<int, Item>> FindStack(const std::string& uniqueId) const;

    std::optional<Quest> FindQuest(std::string_view id) const;
    int QuestCount() const;
    void Put(std::string_view id, Quest quest);

    int UpgradeLevel(const std::string& id) const;
    void SetUpgradeLevel(const std::string& id, int level);

    // Adds all of it to the record that a login hands out.
    void WriteInto(Json& record) const;

private:
    Json Bag() const;

    Database& db;
    int userIdx;
};

}  // namespace server
