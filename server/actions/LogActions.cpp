/*
 * Takes in what a game logs about its player and keeps a history of summons. Rows are first
 * brought to a fixed shape, then searched for summons, and then added as lines of text to the
 * outbox. A second action takes counts that the game has already made, and a third reads one day
 * back. The two that write share the player's logHash, so a body sent twice in a row is taken
 * once.
 */
#include <ranges>

#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/text/Format.h"
#include "server/actions/Action.h"
#include "server/base/Input.h"
#include "server/rules/GameTables.h"
#include "server/store/SummonHistory.h"

// The rows that the game writes about what its player does, and the history of summons that is
// counted from them.
namespace server {
namespace {
// What exceeds these limits is cut off, not refused.
constexpr size_t mostRows = 1000, longestCell = 2000;

// Places of the cells within a row. They must stay below columns, the length to which RowsOf
// brings each row, as the cells are read without a check.
enum Column { event = 1, type = 2, cause = 3, resourceType = 5, level = 8, count = 9, result = 12 };
constexpr size_t columns = 14;

struct Summoned {
    std::string kind, key;
};
using Names = std::map<std::string, Summoned, std::less<>>;

Summoned AsSummoned(const EquipmentCsvData& row) {
    using Type = EquipmentCsvData::Type;
    if (row.type == Type::drone)
        return {"drone", row.uniqueId};
    // The history screen knows a sword by its place among the swords.
    const EquipmentCsvData::List& swords = EquipmentCsvData::typeListDict[Type::sword];
    // Finds the row by its address, so it must be the table's own object and not a copy. The third
    // sword gets the key "2"; one that isn't in the list keeps its id.
    auto place = std::ranges::find(swords, &row);
    // Slot 0 gives equipmentSub2, because equipmentSub1 belongs to the heroes.
    return {"equipmentSub" + std::to_string(int(row.slot) + 2),
            place == swords.end() ? row.uniqueId : std::to_string(place - swords.begin())};
}

// A row names its results in the player's language.
const Names& NamesIn(const std::string& language, bool ofHeroes) {
    // Filled once for each language and kind and kept from then on. CountSummons holds pointers
    // into it, so entries must not be removed.
    static std::map<std::pair<std::string, bool>, Names> known;
    Names& names = known[{language, ofHeroes}];
    if (!names.empty())
        return names;
    auto add = [&](const std::string& korean, const Summoned& summoned) {
        // emplace keeps the entry that is there, so where names collide the one added first wins.
        names.emplace(Translate(korean, language), summoned);
        names.emplace(korean, summoned);
    };
    if (ofHeroes)
        for (const CharacterCsvData* hero : AllHeroes())
            add(hero->name, {"equipmentSub1", hero->uniqueId});
    else
        for (const EquipmentCsvData* item : EquipmentCsvData::list)
            if (item->type <= EquipmentCsvData::Type::drone)
                add(item->name, AsSummoned(*item));
    return names;
}

// A summon that was paid with both kinds of gems has a row for each.
bool IsSameSummon(const Json::List& row, const Json::List& before) {
    // Looks only at the row directly before. Two rows that differ in the resource are one summon;
    // two that agree in that as well are two summons.
    return !before.empty() && row[resourceType] != before[resourceType] &&
           std::ranges::all_of(std::array{event, type, cause, level, count, result},
                               [&](Column column) { return row[column] == before[column]; });
}

void CountSummons(Call& call, const std::vector<Json::List>& rows) {
    // Keyed by the entry's address, which stays valid because a std::map doesn't move its entries.
    OrderedMap<const Summoned*, int> counts;
    Json::List before;
    for (const Json::List& row : rows) {
        bool counted = row[event].AsText() == "소환" && !IsSameSummon(row, before);
        // Set for rows that don't count too, so a row of another event in between separates two
        // summons.
        before = row;
        if (!counted)
            continue;
        const Names& names = NamesIn(call.player.language, row[type].AsText() == "영웅");
        // "A, B, A" counts A twice and B once; a name that the tables don't know is passed over.
        for (auto name : std::views::split(row[result].AsText(), std::string_view(", ")))
            if (auto found = names.find(std::string_view(name.begin(), name.end()));
                found != names.end())
                counts[&found->second]++;
    }
    for (auto [summoned, times] : counts)
        summonHistory::Add(call.db, call.player.userIdx, call.now, summoned->kind, summoned->key,
                           times);
}

// Each with all its columns, and each of those a number or a text of a sensible length.
std::vector<Json::List> RowsOf(const Json& array) {
    std::vector<Json::List> rows;
    for (const Json& given : array.Items() | std::views::take(mostRows)) {
        Json::List& row = rows.emplace_back();
        for (const Json& cell : given.Items() | std::views::take(columns))
            row.push_back(cell.IsNumber() ? cell : Json(CutUtf16(cell.AsText(), longestCell)));
        // Short rows are filled with empty texts, so each has exactly 14 cells.
        row.resize(columns, "");
    }
    return rows;
}

// Rows carry balances, so the same body twice is one request that was sent again.
bool IsNewLog(Call& call) {
    // Stores the new hash and compares the old one in a single step. Only the latest body is
    // remembered: A, A counts once, but A, B, A counts three times.
    return std::exchange(call.player.logHash, call.bodyHash) != call.bodyHash;
}

void UserLogArray(Call& call) {
    if (!IsNewLog(call))
        return;
    std::vector<Json::List> rows = RowsOf(call.body["array"]);
    // Has to come before the loop below, which moves the rows away.
    CountSummons(call, rows);
    std::string head = Format("{0} {1} ", DateText(call.now), call.player.userIdx);
    for (Json::List& row : rows)
        call.outbox.logLines += head + Json(std::move(row)).Text() + '\n';
}

void LogSummonHistories(Call& call) {
    if (!IsNewLog(call))
        return;
    for (const auto& [kind, results] : call.body["data"].GetFields())
        for (const auto& [key, times] : results.GetFields() | std::views::take(100))
            if (IsPlainId(key))
                summonHistory::Add(call.db, call.player.userIdx, call.now, kind, key,
                                   times.AsInt());
}

void GetSummonHistory(Call& call) {
    // Any type other than "yesterday" gives today.
    Time time = call.Text("type") == "yesterday" ? call.now - day : call.now;
    call.reply.Set("summonHistoryInfos", summonHistory::OfDay(call.db, call.player.userIdx, time));
}

constexpr Action actions[] = {{"/userLogArray", UserLogArray, Action::Kind::essential},
                              {"/logSummonHistories", LogSummonHistories, Action::Kind::essential},
                              {"/getSummonHistory", GetSummonHistory}};
}  // namespace

Actions LogActions() { return actions; }

}  // namespace server
