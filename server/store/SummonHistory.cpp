/*
 * Counts a player's summons by day, kind and result. Add accepts only the kinds listed here and
 * prunes old days as it writes; OfDay reads one day back as an object of kinds, each with its
 * results.
 */
#include "server/store/SummonHistory.h"

namespace server::summonHistory {
namespace {
constexpr std::string_view kinds[] = {"equipmentSub1", "equipmentSub2", "equipmentSub3",
                                      "equipmentSub4", "equipmentSub5", "equipmentSub6",
                                      "drone",         "amplifier",     "skill"};
constexpr int mostResults = 500;  // of one kind on one day
}  // namespace

void Add(Database& db, int userIdx, Time now, std::string_view kind, std::string_view result,
         int count) {
    if (!std::ranges::count(kinds, kind) || count <= 0)
        return;
    db.Run("DELETE FROM summons WHERE userIdx = ? AND day < ?", {userIdx, DayStart(now) - day});
    // Adding 3 and then 10 of one result makes 13, capped at the largest 32-bit int. An updated
    // row keeps its rowid, so OfDay lists results in the order they first came.
    db.Run(R"(INSERT INTO summons VALUES (?1, ?2, ?3, ?4, ?5)
              ON CONFLICT DO UPDATE SET count = min(count + ?5, 2147483647))",
           {userIdx, DayStart(now), kind, result, count});
}

Json OfDay(Database& db, int userIdx, Time time) {
    Json history = Json::Object();
    for (std::string_view kind : kinds) {
        // A kind without rows still gets an empty object. Past mostResults, the results that came
        // last are left out.
        Json results = Json::Object();
        for (const Json& row : db.Rows(R"(SELECT result, count FROM summons
                                          WHERE userIdx = ? AND day = ? AND kind = ?
                                          ORDER BY rowid LIMIT ?)",
                                       {userIdx, DayStart(time), kind, mostResults}))
            results.Set(row["result"].AsText(), row["count"]);
        history.Set(kind, std::move(results));
    }
    return history;
}

}  // namespace server::summonHistory
