/*
 * Keeps the lines of all channels in one table of the database, where a rising line number gives
 * their order. Add stores a line as a JSON record and trims its channel, Last hands the newest
 * ones back under the same keys that Add returns, and the rest delete.
 */
#include "server/store/ChatLines.h"

#include "engine/text/Format.h"
#include "server/store/Player.h"

namespace server::chatLines {
namespace {
constexpr int keptLines = 100;

// Zeros fill the number up to 12 digits, so that keys sort as text in the order of their numbers:
// 42 becomes -000000000042.
std::string KeyOf(const Json& line) { return Format("-{0:D12}", line.AsLong()); }
}  // namespace

std::string PublicChannel(std::string_view language) {
    return Format("chat/{0}/{1}/normal", serverId, language);
}

std::string SystemChannel(std::string_view language) {
    return Format("chat/{0}/{1}/system", serverId, language);
}

std::string GuildChannel(int guildIdx) { return Format("chat/{0}/guild/{1}", serverId, guildIdx); }

std::string Add(Database& db, const std::string& channel, const ChatLine& line, Time now) {
    // The game shows several channels as one, sorted by time.
    int64_t latest = db.Value(R"(SELECT max(time) FROM chat
                                 WHERE channel = ? OR line = (SELECT max(line) FROM chat))",
                              {channel})
                         .AsLong();
    // If the clock stands still or goes back, the time still rises: with 500 ticks now and a
    // latest time of 500 the line gets 501.
    int64_t time = std::max(ChatTicks(now), latest + 1);
    Json record = Json::Object({{"myRank", line.rank},
                                {"userNickName", line.name},
                                {"guildName", line.guildName},
                                {"guildMarkIdx", line.guildMark},
                                {"message", line.message},
                                {"userIdx", line.userIdx},
                                {"time", time}});
    Json number =
        db.Value("INSERT INTO chat VALUES (NULL, ?, ?, ?) RETURNING line", {channel, time, record});
    // OFFSET passes over the newest 100 lines of the channel and the rest go. SQLite takes an
    // OFFSET only after a LIMIT, and -1 means none.
    db.Run(R"(DELETE FROM chat WHERE line IN
              (SELECT line FROM chat WHERE channel = ? ORDER BY line DESC LIMIT -1 OFFSET ?))",
           {channel, keptLines});
    return KeyOf(number);
}

// The inner query picks the newest lines, the outer one puts them back into rising order.
Json Last(Database& db, const std::string& channel, int count) {
    Json::Fields lines;
    for (const Json& row : db.Rows(R"(SELECT * FROM (SELECT line, record FROM chat WHERE channel = ?
                                                     ORDER BY line DESC LIMIT ?) ORDER BY line)",
                                   {channel, count}))
        lines.push_back({KeyOf(row["line"]), Json::Parse(row["record"].AsText())});
    return lines.empty() ? Json() : Json::FromFields(std::move(lines));
}

// The range leaves out 0, the server's own lines, and everybody from firstUserIdx on; `count`
// applies to the made-up lines alone.
void KeepMadeUp(Database& db, const std::string& channel, int count) {
    db.Run(R"(DELETE FROM chat WHERE line IN
              (SELECT line FROM chat WHERE channel = ? AND record ->> 'userIdx' BETWEEN 1 AND ?
               ORDER BY line DESC LIMIT -1 OFFSET ?))",
           {channel, firstUserIdx - 1, count});
}

void Clear(Database& db, const std::string& channel) {
    db.Run("DELETE FROM chat WHERE channel = ?", {channel});
}

}  // namespace server::chatLines
