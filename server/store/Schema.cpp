/*
 * Holds the SQL that lays out an empty database and puts two identifying numbers in front of it.
 * The players table is the hub: records, possessions, mails, summons, guild membership, join
 * requests and guild news refer to it with ON DELETE CASCADE, so deleting one row there clears
 * them too. That works only on connections with SQLite's foreign keys switched on. Tables without
 * such a reference, like removedPlayers and receipts, outlive the account.
 */
#include "server/store/Schema.h"

namespace server::schema {
namespace {
// Column order matters: statements such as the one in players::Save insert by position, so a
// column added or moved here must be added or moved there. The summons table needs its rowid, by
// which summonHistory::OfDay sorts, so it can't become WITHOUT ROWID. AUTOINCREMENT keeps the
// numbers of deleted mails, guilds, memberships and chat lines from being used again. In
// guildSheets the left joins keep a guild without a master, with null for masterIdx and
// masterName; a guild with two members of rank 0 would appear twice.
constexpr const char* tables = R"sql(
CREATE TABLE facts (name TEXT PRIMARY KEY, value INTEGER NOT NULL) WITHOUT ROWID;

-- The columns repeat what is searched for or listed; the whole of a player is in "records".
CREATE TABLE players (
    userIdx INTEGER PRIMARY KEY,
    userId TEXT UNIQUE,
    firebaseId TEXT UNIQUE,
    authKeyHash TEXT UNIQUE,
    name TEXT NOT NULL,
    nameKey TEXT NOT NULL UNIQUE,
    title TEXT NOT NULL,
    powerAll REAL NOT NULL,
    power5 REAL NOT NULL,
    power1 REAL NOT NULL,
    chapterNum INTEGER NOT NULL,
    lastSeen INTEGER NOT NULL,
    loggedOut INTEGER NOT NULL,
    dropAt INTEGER);
CREATE INDEX playersToDrop ON players (dropAt) WHERE dropAt IS NOT NULL;
CREATE TABLE records (
    userIdx INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
    record TEXT NOT NULL);
-- The last requests of a game whose account is gone are still answered.
CREATE TABLE removedPlayers (userIdx INTEGER PRIMARY KEY, tokenHash TEXT NOT NULL);

CREATE TABLE heroes (
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    uniqueId TEXT NOT NULL,
    characterIdx INTEGER NOT NULL,
    record TEXT NOT NULL,
    PRIMARY KEY (userIdx, uniqueId)) WITHOUT ROWID;
CREATE TABLE items (
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    place INTEGER NOT NULL,
    record TEXT NOT NULL,
    PRIMARY KEY (userIdx, place)) WITHOUT ROWID;
CREATE TABLE quests (
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    id TEXT NOT NULL,
    level INTEGER NOT NULL,
    count INTEGER NOT NULL,
    PRIMARY KEY (userIdx, id)) WITHOUT ROWID;
CREATE TABLE upgrades (
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    id TEXT NOT NULL,
    level INTEGER NOT NULL,
    PRIMARY KEY (userIdx, id)) WITHOUT ROWID;

CREATE TABLE mails (
    mailIdx INTEGER PRIMARY KEY AUTOINCREMENT,
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    title TEXT NOT NULL,
    message TEXT NOT NULL,
    rewards TEXT NOT NULL,
    created INTEGER NOT NULL,
    until INTEGER NOT NULL);
CREATE INDEX mailsOfPlayer ON mails (userIdx);
CREATE INDEX mailsByEnd ON mails (until);
CREATE TABLE receipts (hash TEXT PRIMARY KEY) WITHOUT ROWID;
CREATE TABLE summons (
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    day INTEGER NOT NULL,
    kind TEXT NOT NULL,
    result TEXT NOT NULL,
    count INTEGER NOT NULL,
    UNIQUE (userIdx, day, kind, result));

CREATE TABLE guilds (
    guildIdx INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL,
    nameKey TEXT NOT NULL UNIQUE,
    description TEXT NOT NULL,
    notice TEXT NOT NULL,
    mark INTEGER,
    joinType INTEGER NOT NULL,
    level INTEGER NOT NULL,
    exp INTEGER NOT NULL,
    votes TEXT NOT NULL,
    created INTEGER NOT NULL,
    nextVisit INTEGER NOT NULL);
CREATE TABLE members (
    joined INTEGER PRIMARY KEY AUTOINCREMENT,
    userIdx INTEGER NOT NULL UNIQUE REFERENCES players ON DELETE CASCADE,
    guildIdx INTEGER NOT NULL REFERENCES guilds ON DELETE CASCADE,
    rank INTEGER NOT NULL,
    point INTEGER NOT NULL DEFAULT 0,
    weekPoint INTEGER NOT NULL DEFAULT 0,
    week INTEGER NOT NULL DEFAULT 0);
CREATE INDEX membersOfGuild ON members (guildIdx, rank);
CREATE TABLE requests (
    userIdx INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
    guildIdx INTEGER NOT NULL REFERENCES guilds ON DELETE CASCADE,
    asked INTEGER NOT NULL,
    UNIQUE (userIdx, guildIdx));
CREATE INDEX requestsToGuild ON requests (guildIdx);
-- The latest thing that a guild did to a player who could not be told.
CREATE TABLE guildNews (
    userIdx INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
    news TEXT NOT NULL);
CREATE VIEW guildSheets AS
    SELECT guilds.*,
           (SELECT count(*) FROM members WHERE guildIdx = guilds.guildIdx) AS memberCount,
           master.userIdx AS masterIdx, players.name AS masterName
    FROM guilds
    LEFT JOIN members AS master ON master.guildIdx = guilds.guildIdx AND master.rank = 0
    LEFT JOIN players USING (userIdx);

CREATE TABLE chat (
    line INTEGER PRIMARY KEY AUTOINCREMENT,
    channel TEXT NOT NULL,
    time INTEGER NOT NULL,
    record TEXT NOT NULL);
CREATE INDEX chatOfChannel ON chat (channel);
)sql";
}

std::string Script() {
    return "PRAGMA application_id = " + std::to_string(applicationId) +
           "; PRAGMA user_version = " + std::to_string(version) + ";" + tables;
}

}  // namespace server::schema
