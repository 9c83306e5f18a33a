/*
 * Keeps each account twice: as a players row with the columns that are searched or listed, and as
 * a records row with the whole player in JSON. A lookup by id or key first finds the userIdx in
 * players and then loads the record, so what callers get comes from the JSON. Save must therefore
 * write both. The facts at the end are a table of named numbers, which also holds the counter for
 * new indexes.
 */
#include "server/store/Players.h"

#include "core/io/FJson.h"
#include "engine/text/Utf.h"
#include "server/base/Names.h"

namespace server::players {
namespace {
constexpr std::string_view madeFact = "playersMade";

// Unique columns allow any number of nulls.
Json NullIfEmpty(const std::string& text) { return text.empty() ? Json() : Json(text); }

// An empty key finds nobody: Save stores empty ids as null, and null equals nothing in SQL.
std::optional<Player> FindBy(Database& db, Database::Sql search, const std::string& key) {
    return Find(db, db.Value(search, {key}).AsInt());
}
}  // namespace

std::optional<Player> Find(Database& db, int userIdx) {
    Json record = db.Value("SELECT record FROM records WHERE userIdx = ?", {userIdx});
    if (record.IsNull())
        return std::nullopt;
    return FJson::Deserialize<Player>(record.AsText());
}

std::optional<Player> FindByUserId(Database& db, const std::string& userId) {
    return FindBy(db, "SELECT userIdx FROM players WHERE userId = ?", userId);
}

std::optional<Player> FindByFirebaseId(Database& db, const std::string& firebaseId) {
    return FindBy(db, "SELECT userIdx FROM players WHERE firebaseId = ?", firebaseId);
}

std::optional<Player> FindByAuthKeyHash(Database& db, const std::string& hash) {
    return FindBy(db, "SELECT userIdx FROM players WHERE authKeyHash = ?", hash);
}

bool IsNameTaken(Database& db, const std::string& name, int exceptUserIdx) {
    return IsAnyLike(db.Rows("SELECT name FROM players WHERE userIdx != ?", {exceptUserIdx}), name);
}

std::string NameOf(Database& db, int userIdx) {
    return db.Value("SELECT name FROM players WHERE userIdx = ?", {userIdx}).AsText();
}

bool AnyWasMade(Database& db) { return facts::Get(db, madeFact) > 0; }

int TakeUserIdx(Database& db) {
    // The count isn't lowered by Remove, so the index of a removed player is not given out again.
    // With 3 made, this returns firstUserIdx + 3 and stores 4.
    int64_t made = facts::Get(db, madeFact);
    facts::Set(db, madeFact, made + 1);
    return firstUserIdx + int(made);
}

void Save(Database& db, const Player& player) {
    // On conflict userId (?2) stays as first stored. REPLACE would not do here: it deletes the old
    // row, and the cascade would take heroes, items and mails along. This row goes first because
    // records refers to it.
    db.Run(
        R"(INSERT INTO players VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13, ?14)
              ON CONFLICT (userIdx) DO UPDATE SET
                  firebaseId = ?3, authKeyHash = ?4, name = ?5, nameKey = ?6, title = ?7,
                  powerAll = ?8, power5 = ?9, power1 = ?10, chapterNum = ?11, lastSeen = ?12,
                  loggedOut = ?13, dropAt = ?14)",
        {player.userIdx, NullIfEmpty(player.userId), NullIfEmpty(player.firebaseId),
         NullIfEmpty(player.authKeyHash), player.name, ToLower(player.name), player.calledTitleKey,
         player.powerAll, player.power5, player.power1, player.Counter("clearedChapterNum"),
         player.lastSeen, player.loggedOut, player.dropAt ? Json(player.dropAt) : Json()});
    db.Run("INSERT INTO records VALUES (?1, ?2) ON CONFLICT DO UPDATE SET record = ?2",
           {player.userIdx, FJson::Serialize(player)});
}

void Remove(Database& db, int userIdx) {
    // The token hash has to be read before the delete, which removes the record by cascade. The
    // cascade needs SQLite's foreign keys switched on.
    if (auto player = Find(db, userIdx))
        db.Run("INSERT INTO removedPlayers VALUES (?, ?)", {userIdx, player->tokenHash});
    db.Run("DELETE FROM players WHERE userIdx = ?", {userIdx});
}

// Save turns a dropAt of 0 into null, which is never <= now, so players without a date don't come
// up.
std::vector<int> DueForRemoval(Database& db, Time now) {
    std::vector<int> due;
    for (const Json& row : db.Rows("SELECT userIdx FROM players WHERE dropAt <= ?", {now}))
        due.push_back(row["userIdx"].AsInt());
    return due;
}

std::string TokenHashOfRemoved(Database& db, int userIdx) {
    return db.Value("SELECT tokenHash FROM removedPlayers WHERE userIdx = ?", {userIdx}).AsText();
}

}  // namespace server::players

namespace server::facts {

int64_t Get(Database& db, std::string_view name) {
    return db.Value("SELECT value FROM facts WHERE name = ?", {name}).AsLong();
}

void Set(Database& db, std::string_view name, int64_t value) {
    db.Run("REPLACE INTO facts VALUES (?, ?)", {name, value});
}

}  // namespace server::facts
