#include <gmock/gmock.h>
#include <unistd.h>

#include <regex>
#include <set>

#include "data/DataTables.h"
#include "data/csv/CsvReader.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "engine/res/Resources.h"

namespace {
bool IsWrittenAs(std::string_view cell, FieldKind kind) {
    static const std::regex whole(R"(-?\d+)"), number(R"(-?\d*\.?\d+(e[-+]?\d+)?)"),
        truth("[01]|true|false|TRUE|FALSE");
    const std::regex* form = kind == FieldKind::int32 || kind == FieldKind::int64       ? &whole
                             : kind == FieldKind::float32 || kind == FieldKind::float64 ? &number
                             : kind == FieldKind::boolean                               ? &truth
                                                                                        : nullptr;
    return cell.empty() || !form || std::regex_match(cell.begin(), cell.end(), *form);
}

// What the game's reader lets pass without a word: it takes a broken number for 0, and skips
// headings and monsters that it doesn't know.
std::set<std::string> Slips() {
    std::set<std::string> slips;
    CsvReader::onRow = [&](const CsvRow& row, const Record& record) {
        for (size_t i = 0; i < row.cells.size(); ++i) {
            std::string column(row.source->columns[i]), cell(row.cells[i]);
            const Field* field = record.Find(column);
            if (!field)
                slips.insert(row.source->name + ": nobody reads the column " + column);
            else if (!IsWrittenAs(cell, field->type->kind))
                slips.insert(row.Place(column) + ": can't read " + cell);
            else if (column.starts_with("mobId") || column == "bossMobId")
                if (!cell.empty() && !CharacterCsvData::dict.contains(cell))
                    slips.insert(row.Place(column) + ": no monster " + cell);
        }
    };
    LevelCsvData::StaticInit();
    DataTables::LoadAll();
    CsvReader::onRow = nullptr;
    return slips;
}
}  // namespace

TEST(TableChecker, FindsNothingInTheGamesTables) { EXPECT_THAT(Slips(), testing::IsEmpty()); }

TEST(TableChecker, NamesWhatTheReaderLetsPass) {
    auto folder = std::filesystem::temp_directory_path() / ("slips-" + std::to_string(getpid()));
    for (auto [file, text, slip] : {std::tuple{"tables/Monster.csv", ",1350,", ",135O,"},
                                    {"tables/Level.csv", "monsterCount", "monsterCuont"},
                                    {"tables/Chapter.csv", ",Wolf,", ",Wulf,"}}) {
        std::string table = Resources::Text(file).value();
        WriteWholeFile(folder / file, table.replace(table.find(text), strlen(text), slip));
    }
    auto& roots = Resources::Roots();
    roots.insert(roots.begin(), folder);
    auto slips = Slips();
    roots.erase(roots.begin());
    std::filesystem::remove_all(folder);
    Slips();
    using testing::ContainsRegex;
    EXPECT_THAT(slips, testing::UnorderedElementsAre(ContainsRegex("Monster.*2.*135O"),
                                                     ContainsRegex("Level.*monsterCuont"),
                                                     ContainsRegex("Chapter.*Wulf")));
}
