/*
 * Answers rankings from a snapshot of players and guilds, read when first asked for and kept for
 * ten seconds. By, Guilds and PowerRank all pass through DropIfOld, which throws away players,
 * orders and guilds together. StandingOf goes round the snapshot and reads the database.
 */
#include "server/store/Standings.h"

#include <climits>

#include "core/io/FJson.h"

namespace server {
namespace {
constexpr Time freshFor = 10;

std::vector<Standing> Read(Database& db, int firstIdx, int lastIdx) {
    std::vector<Standing> list;
    // The left joins keep players without a guild. Column names must match the fields of Standing,
    // hence the aliases.
    FJson::Read(
        db.Rows(R"(SELECT userIdx, players.name, title, powerAll, power5, power1, chapterNum,
                                  guildIdx, guilds.name AS guildName, mark AS guildMark
                           FROM players LEFT JOIN members USING (userIdx)
                                        LEFT JOIN guilds USING (guildIdx)
                           WHERE userIdx BETWEEN ? AND ? ORDER BY userIdx)",
                {firstIdx, lastIdx}),
        list);
    return list;
}
}  // namespace

std::optional<Standing> StandingOf(Database& db, int userIdx) {
    std::vector<Standing> found = Read(db, userIdx, userIdx);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

Json ProfileJson(const Standing& player) {
    Json json = Json::Object({{"userIdx", player.userIdx},
                              {"userNickName", player.name},
                              {"calledTitleKey", player.title},
                              {"power", player.powerAll},
                              {"guildIdx", player.guildIdx},
                              {"guildName", player.guildName}});
    if (player.guildMark)
        json.Set("guildMarkIdx", *player.guildMark);
    return json;
}

void Standings::DropIfOld(Time now) {
    // A snapshot taken at 100 serves until 109 and is dropped at 110. One from the future is
    // dropped too, or it would stay until a clock that was set back caught up.
    if (now < taken || now >= taken + freshFor) {
        *this = {};
        taken = now;
    }
}

// The lists point into players, which must not change while an order exists. Use the result before
// the next call: a new measure can reallocate orders, and an old snapshot is dropped.
const Standings::List& Standings::By(Measure measure, Database& db, Time now) {
    DropIfOld(now);
    for (const auto& [known, order] : orders)
        if (known == measure)
            return order;
    if (players.empty())
        players = Read(db, 0, INT_MAX);
    List order;
    for (const Standing& player : players)
        if (player.*measure > 0)
            order.push_back(&player);
    // Stable, so equal values stay in order of userIdx.
    std::ranges::stable_sort(order, std::greater(), measure);
    return orders.emplace_back(measure, std::move(order)).second;
}

const std::vector<Guild>& Standings::Guilds(Database& db, Time now) {
    DropIfOld(now);
    if (guilds.empty())
        guilds = guilds::ByLevel(db);
    return guilds;
}

int Standings::PowerRank(int userIdx, Database& db, Time now) {
    const List& order = By(&Standing::powerAll, db, now);
    auto place = std::ranges::find(order, userIdx, &Standing::userIdx);
    return place == order.end() ? -1 : int(place - order.begin()) + 1;
}

}  // namespace server
