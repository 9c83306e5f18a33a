/*
 * Turns rows about guilds, members, join requests and guild news into structs, and changes to them
 * into single SQL statements. Guilds are read from guildSheets, which also brings what follows
 * from the members, but written to guilds. Times come in from the caller as `now`. No function
 * opens a transaction, so a caller whose steps must succeed or fail together puts a
 * Database::Transaction around them.
 */
#include "server/store/Guilds.h"

#include "core/io/FJson.h"
#include "data/tables/GuildBonusCsvData.h"
#include "engine/text/Utf.h"
#include "server/base/Names.h"
#include "server/store/Player.h"

namespace server::guilds {
namespace {

// The element type is whatever `read` returns for a Json. The order of the rows is kept, and no
// rows give an empty list.
template <class Read>
auto Each(const Json::List& rows, Read read) {
    std::vector<decltype(read(Json()))> list;
    for (const Json& row : rows)
        list.push_back(read(row));
    return list;
}

Guild GuildOf(const Json& row) {
    Guild guild;
    FJson::Read(row, guild);
    // The votes are not among the FIELDS of Guild, so FJson::Read leaves them out and their JSON
    // text is parsed here. The list is then fitted to the bonus table: votes of [2, 1] with four
    // bonuses become [2, 1, 0, 0], and entries beyond the table are cut off.
    guild.votes = FJson::Deserialize<std::vector<int>>(row["votes"].AsText());
    guild.votes.resize(GuildBonusCsvData::list.size());
    return guild;
}

Member MemberOf(const Json& row) {
    // Serves queries that bring different columns. Applicants selects no rank, and 0 is the rank
    // of a master, so a missing one has to fall back to an ordinary member.
    return {.userIdx = row["userIdx"].AsInt(),
            .guildIdx = row["guildIdx"].AsInt(),
            .rank = GuildRank(GetFieldInt(row, "rank", int(GuildRank::member))),
            .name = row["name"].AsText(),
            .portrait = row["portrait"].AsText(),
            .power = row["powerAll"].AsNumber(),
            .point = row["point"].AsInt(),
            .weekPoint = row["weekPoint"].AsInt(),
            .lastSeen = row["lastSeen"].AsLong(),
            .loggedOut = row["loggedOut"].AsInt() != 0};
}

// For queries that select a single column; the row must have at least one field.
int OnlyNumber(const Json& row) { return row.GetFields().front().value.AsInt(); }
}  // namespace

std::optional<Guild> Find(Database& db, int guildIdx) {
    Json row = db.Row("SELECT * FROM guildSheets WHERE guildIdx = ?", {guildIdx});
    return row.IsNull() ? std::nullopt : std::optional(GuildOf(row));
}

std::vector<Guild> ByLevel(Database& db) {
    // The number of the guild settles ties, so equal guilds keep the same order from call to call.
    return Each(db.Rows("SELECT * FROM guildSheets ORDER BY level DESC, exp DESC, guildIdx"),
                GuildOf);
}

bool IsNameTaken(Database& db, const std::string& name, int exceptGuildIdx) {
    // The names are compared by IsAnyLike and not in SQL. A guild that is being renamed passes its
    // own number, so its present name doesn't stand in its way.
    return IsAnyLike(db.Rows("SELECT name FROM guilds WHERE guildIdx != ?", {exceptGuildIdx}),
                     name);
}

void Save(Database& db, Guild& guild) {
    // A guildIdx of 0 is bound as null, so that the database picks the number. An existing number,
    // say 7, runs into the conflict and updates row 7 instead. RETURNING gives the number in both
    // cases. `created` (?11) is missing from the update on purpose: saving again must not move the
    // day of founding.
    guild.guildIdx =
        db.Value(
              R"(INSERT INTO guilds VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12)
                    ON CONFLICT (guildIdx) DO UPDATE SET
                        name = ?2, nameKey = ?3, description = ?4, notice = ?5, mark = ?6,
                        joinType = ?7, level = ?8, exp = ?9, votes = ?10, nextVisit = ?12
                    RETURNING guildIdx)",
              {guild.guildIdx ? Json(guild.guildIdx) : Json(), guild.name, ToLower(guild.name),
               guild.description, guild.notice, FJson::Write(guild.mark), guild.joinType,
               guild.level, guild.exp, FJson::Write(guild.votes), guild.created, guild.nextVisit})
            .AsInt();
}

void Remove(Database& db, int guildIdx) {
    db.Run("DELETE FROM guilds WHERE guildIdx = ?", {guildIdx});
}

std::optional<Member> FindMember(Database& db, int userIdx) {
    Json row = db.Row("SELECT userIdx, guildIdx, rank FROM members WHERE userIdx = ?", {userIdx});
    return row.IsNull() ? std::nullopt : std::optional(MemberOf(row));
}

std::vector<Member> Members(Database& db, int guildIdx, Time now) {
    // Points of an earlier week read as 0 without being reset in the table; AddPoints does that
    // with the next points. The joins are inner ones, so a member without a row in players or
    // records is left out.
    return Each(db.Rows(R"(SELECT userIdx, guildIdx, rank, name, powerAll, point,
                                  iif(week = ?2, weekPoint, 0) AS weekPoint, lastSeen, loggedOut,
                                  record ->> 'profileImageId' AS portrait
                           FROM members JOIN players USING (userIdx) JOIN records USING (userIdx)
                           WHERE guildIdx = ?1 ORDER BY joined)",
                        {guildIdx, WeekStart(now)}),
                MemberOf);
}

void AddMember(Database& db, int guildIdx, int userIdx, GuildRank rank) {
    db.Run("INSERT INTO members (userIdx, guildIdx, rank) VALUES (?, ?, ?)",
           {userIdx, guildIdx, int(rank)});
    // Old news of a refusal would make the game forget the new guild.
    TakeNews(db, userIdx);
}

void RemoveMember(Database& db, int userIdx) {
    db.Run("DELETE FROM members WHERE userIdx = ?", {userIdx});
}

void SetRank(Database& db, int userIdx, GuildRank rank) {
    db.Run("UPDATE members SET rank = ? WHERE userIdx = ?", {int(rank), userIdx});
}

void AddPoints(Database& db, int userIdx, int64_t points, Time now) {
    // The right-hand sides see the row as it was, so `week` is still the old one in the
    // comparison. With point 100 and weekPoint 30, adding 5 gives 105 and 35 within the same week,
    // but 105 and 5 in a new one.
    db.Run(R"(UPDATE members SET point = point + ?2, weekPoint = iif(week = ?3, weekPoint, 0) + ?2,
                                 week = ?3 WHERE userIdx = ?1)",
           {userIdx, points, WeekStart(now)});
}

void AddRequest(Database& db, JoinRequest request, Time now) {
    // A row that would break a uniqueness rule of the table is skipped, so the earlier request
    // keeps its time and its place in the queue.
    db.Run("INSERT OR IGNORE INTO requests VALUES (?, ?, ?)",
           {request.userIdx, request.guildIdx, now});
}

bool RemoveRequest(Database& db, JoinRequest request) {
    // The number of deleted rows becomes the bool.
    return db.Run("DELETE FROM requests WHERE userIdx = ? AND guildIdx = ?",
                  {request.userIdx, request.guildIdx});
}

std::vector<int> GuildsAskedBy(Database& db, int userIdx) {
    return Each(
        db.Rows("SELECT guildIdx FROM requests WHERE userIdx = ? ORDER BY rowid", {userIdx}),
        OnlyNumber);
}

std::vector<Member> Applicants(Database& db, int guildIdx) {
    // The rowid puts the earliest requests first. Those after the fiftieth show up as the ones
    // before them are removed.
    return Each(db.Rows(R"(SELECT userIdx, guildIdx, name, powerAll, lastSeen, loggedOut,
                                  record ->> 'profileImageId' AS portrait
                           FROM requests JOIN players USING (userIdx) JOIN records USING (userIdx)
                           WHERE guildIdx = ? ORDER BY requests.rowid LIMIT 50)",
                        {guildIdx}),
                MemberOf);
}

void KeepNews(Database& db, int userIdx, const Json& news) {
    db.Run("REPLACE INTO guildNews VALUES (?, ?)", {userIdx, news});
}

Json TakeNews(Database& db, int userIdx) {
    // Read and deleted by one statement, so the same news isn't handed out twice.
    Json news = db.Value("DELETE FROM guildNews WHERE userIdx = ? RETURNING news", {userIdx});
    return news.IsNull() ? news : Json::Parse(news.AsText());
}

std::vector<JoinRequest> RequestsToMadeUpMasters(Database& db, Time now, Time wait) {
    // Rank 0 is the master, and numbers below firstUserIdx are made up. The distance counts both
    // ways: with now 1000 and wait 60, a request of 940 is due, one of 1030 is not, and one of
    // 1100 is.
    return Each(db.Rows(R"(SELECT requests.userIdx, guildIdx FROM requests
                           JOIN members AS master USING (guildIdx)
                           WHERE master.rank = 0 AND master.userIdx < ? AND abs(? - asked) >= ?
                           ORDER BY requests.rowid)",
                        {firstUserIdx, now, wait}),
                [](const Json& row) {
                    return JoinRequest{row["userIdx"].AsInt(), row["guildIdx"].AsInt()};
                });
}

std::vector<Guild> DueForVisit(Database& db, Time now, Time wait) {
    // With now 1000 and wait 60, a nextVisit from 1001 to 1060 still waits, while 1000 and earlier
    // or 1061 and later are due. A new guild has 0 and is due at once. Without an ORDER BY, it
    // isn't fixed which five come, and a guild stays due until its nextVisit is changed.
    return Each(db.Rows(R"(SELECT * FROM guildSheets
                           WHERE nextVisit NOT BETWEEN ?1 + 1 AND ?1 + ?2
                                 AND joinType != ?3 AND masterIdx >= ?4 LIMIT 5)",
                        {now, wait, int(GuildJoinType::closed), firstUserIdx}),
                GuildOf);
}

std::vector<int> MadeUpWithoutGuild(Database& db) {
    return Each(db.Rows(R"(SELECT userIdx FROM players WHERE userIdx < ?
                           AND userIdx NOT IN (SELECT userIdx FROM members))",
                        {firstUserIdx}),
                OnlyNumber);
}

}  // namespace server::guilds
