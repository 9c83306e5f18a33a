/*
 * Reads and writes one player's belongings, with a row for each hero, item place, quest and
 * upgrade. Heroes and items are JSON records beside their key columns; quests and upgrades are
 * plain columns. Each Put replaces the whole row under its key, so callers must pass complete
 * values. WriteInto gathers all four kinds into the login record, where Bag turns the sparse item
 * rows into a list without gaps.
 */
#include "server/store/Possessions.h"

#include <map>

#include "core/io/FJson.h"
#include "data/rules/HeroRules.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"

namespace server {
namespace {

// Rows with an "id" as an object that has a field for each.
Json ById(Json::List rows) {
    // A row {id: "q1", level: 2, count: 5} becomes the field q1 with {level: 2, count: 5}. The id
    // is copied out before it is removed from the row.
    Json::Fields fields;
    for (Json& row : rows) {
        std::string id = row["id"].AsText();
        row.Remove("id");
        fields.push_back({std::move(id), std::move(row)});
    }
    return Json::FromFields(std::move(fields));
}

// What marks the place as free is the count, left at its default of 0. The first entry of the
// sub-rank list only supplies a uniqueId, so that list must not be empty. Place 4 gets idx 5.
Json FreePlace(size_t place) {
    return FJson::Write(Item{.idx = int64_t(place) + 1,
                             .uniqueId = EquipmentCsvData::subRankEquipmentList.front()->uniqueId,
                             .level = 1,
                             .modifies = {}});
}
}  // namespace

std::optional<Hero> Possessions::FindHero(const std::string& uniqueId) const {
    Json record = db.Value("SELECT record FROM heroes WHERE userIdx = ? AND uniqueId = ?",
                           {userIdx, uniqueId});
    return record.IsNull() ? std::nullopt
                           : std::optional(FJson::Deserialize<Hero>(record.AsText()));
}

int64_t Possessions::Put(Hero hero) {
    // The max over no rows is null and reads as 0, so a player's first hero gets 1. The number is
    // set before serializing because the record holds it too.
    if (hero.characterIdx <= 0)
        hero.characterIdx =
            db.Value("SELECT max(characterIdx) FROM heroes WHERE userIdx = ?", {userIdx}).AsLong() +
            1;
    db.Run("REPLACE INTO heroes VALUES (?, ?, ?, ?)",
           {userIdx, hero.uniqueId, hero.characterIdx, FJson::Serialize(hero)});
    return hero.characterIdx;
}

void Possessions::RaiseStars() {
    for (const Json& owned : db.Rows("SELECT record FROM heroes WHERE userIdx = ?", {userIdx})) {
        Hero hero = FJson::Deserialize<Hero>(owned["record"].AsText());
        auto row = CharacterCsvData::dict.Find(hero.uniqueId);
        // A hero missing from the table counts as 1 star. Grades only go up, and only changed
        // heroes are written back.
        if (int stars = row ? HeroRules::FirstStars((*row)->rank) : 1; hero.grade < stars) {
            hero.grade = stars;
            Put(std::move(hero));
        }
    }
}

void Possessions::Put(int place, Item item) {
    // The idx follows from the place, whatever the caller passed in.
    item.idx = place + 1;
    db.Run("REPLACE INTO items VALUES (?, ?, ?)", {userIdx, place, FJson::Serialize(item)});
}

// Equal counts go to the lower place. Bag chooses the same way, so the stack found here is the one
// that the login record shows.
std::optional<std::pair<int, Item>> Possessions::FindStack(const std::string& uniqueId) const {
    Json row = db.Row(R"(SELECT place, record FROM items
                         WHERE userIdx = ? AND record ->> 'uniqueId' = ?
                         ORDER BY record ->> 'count' DESC, place LIMIT 1)",
                      {userIdx, uniqueId});
    if (row.IsNull())
        return std::nullopt;
    return std::pair(row["place"].AsInt(), FJson::Deserialize<Item>(row["record"].AsText()));
}

std::optional<Quest> Possessions::FindQuest(std::string_view id) const {
    Json row =
        db.Row("SELECT level, count FROM quests WHERE userIdx = ? AND id = ?", {userIdx, id});
    return row.IsNull() ? std::nullopt
                        : std::optional(Quest{row["level"].AsInt(), row["count"].AsInt()});
}

int Possessions::QuestCount() const {
    return db.Value("SELECT count(*) FROM quests WHERE userIdx = ?", {userIdx}).AsInt();
}

void Possessions::Put(std::string_view id, Quest quest) {
    db.Run("REPLACE INTO quests VALUES (?, ?, ?, ?)", {userIdx, id, quest.level, quest.count});
}

int Possessions::UpgradeLevel(const std::string& id) const {
    return db.Value("SELECT level FROM upgrades WHERE userIdx = ? AND id = ?", {userIdx, id})
        .AsInt();
}

void Possessions::SetUpgradeLevel(const std::string& id, int level) {
    db.Run("REPLACE INTO upgrades VALUES (?, ?, ?)", {userIdx, id, level});
}

// An item keeps its place for ever. The game can't start with a hole in its bag or with two stacks
// of one material, so holes and the smaller stack become free places.
Json Possessions::Bag() const {
    Json::List bag;
    std::map<std::string, size_t> stacks;
    for (const Json& row :
         db.Rows("SELECT place, record FROM items WHERE userIdx = ? ORDER BY place", {userIdx})) {
        size_t place = size_t(row["place"].AsInt());
        // Rows at places 0 and 3 get free places 1 and 2 between them. After the loop the size
        // equals place, so the new entry lands at that index.
        while (bag.size() < place)
            bag.push_back(FreePlace(bag.size()));
        const Json& item = bag.emplace_back(Json::Parse(row["record"].AsText()));
        auto kind = EquipmentCsvData::dict.Find(item["uniqueId"].AsText());
        if (!kind) {
            bag[place] = FreePlace(place);
        } else if (!(*kind)->IsEquipable()) {
            auto [stack, isFirst] = stacks.emplace((*kind)->uniqueId, place);
            if (isFirst)
                continue;
            // With 30 at place 2 and 50 at place 7, the swap makes 7 the kept stack and 2 the free
            // place. Only the list changes; the rows stay as they are.
            if (item["count"].AsInt() > bag[stack->second]["count"].AsInt())
                std::swap(place, stack->second);
            bag[place] = FreePlace(place);
        }
    }
    return bag;
}

void Possessions::WriteInto(Json& record) const {
    Json heroes = Json::Array();
    for (const Json& row :
         db.Rows("SELECT record FROM heroes WHERE userIdx = ? ORDER BY characterIdx", {userIdx}))
        heroes.Add(Json::Parse(row["record"].AsText()));
    record.Set("myCharacters", std::move(heroes));
    record.Set("equipments", Bag());
    record.Set("myQuests",
               ById(db.Rows("SELECT id, level, count FROM quests WHERE userIdx = ?", {userIdx})));
    record.Set("myUpgrades",
               ById(db.Rows("SELECT id, level FROM upgrades WHERE userIdx = ?", {userIdx})));
}

}  // namespace server
