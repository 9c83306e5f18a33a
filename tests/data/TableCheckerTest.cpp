/*
 * Loads the game's real tables while listening to each row the reader passes on, and gathers
 * whatever looks like a designer's slip in a set of texts. Slips does one full load and then adds
 * the faults of the guide, which can be judged only once its steps are loaded. SlipsWith runs the
 * same check on altered copies of tables and then loads the real ones again, because the tables
 * and the reader's hook are static and shared by the tests.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <regex>
#include <set>

#include "data/DataTables.h"
#include "data/csv/CsvReader.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/GuideCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "engine/res/Resources.h"

namespace {
// Empty cells pass, and so do kinds without a pattern here. The whole cell has to match, so 135O
// is refused although it starts with digits.
bool IsWrittenAs(std::string_view cell, FieldKind kind) {
    // A decimal point needs a digit after it: .5 and 1e-3 are numbers, 1. is not.
    static const std::regex whole(R"(-?\d+)"), number(R"(-?\d*\.?\d+(e[-+]?\d+)?)"),
        truth("[01]|true|false|TRUE|FALSE");
    const std::regex* form = kind == FieldKind::int32 || kind == FieldKind::int64       ? &whole
                             : kind == FieldKind::float32 || kind == FieldKind::float64 ? &number
                             : kind == FieldKind::boolean                               ? &truth
                                                                                        : nullptr;
    return cell.empty() || !form || std::regex_match(cell.begin(), cell.end(), *form);
}

bool IsPadding(const std::string& cell) {
    return cell.empty() || std::regex_match(cell, std::regex(R"(-?\d+(, *-?\d+){3})"));
}

// What would stop the guide. It points only at what the scene has registered with it.
void AddGuideSlips(std::set<std::string>& slips) {
    const std::string scene = Resources::Text("screens/guide.xml").value();
    const size_t from = scene.find("targetRects=\"");
    // The added comma closes the last path too, so a name counts only as a whole last segment:
    // Frame is not found in a path that ends in /HunterFrame.
    const std::string targets = scene.substr(from, scene.find("\"/>", from) - from) + ",";
    for (const auto& [number, steps] : GuideCsvData::dictList) {
        const std::string lesson = "Guide " + number + ": ";
        for (const GuideCsvData* step : steps) {
            for (const std::string& name : {step->maskTarget, step->buttonTarget, step->inputField,
                                            step->checkOpenedObject, step->openObject})
                if (!name.empty() && targets.find("/" + name + ",") == targets.npos)
                    slips.insert(lesson + "no target " + name);
            // A speech has a button of its own, whatever it is about.
            bool speaks =
                step->buttonTarget.empty() && (step->type == "Left" || step->type == "Right");
            if (!speaks && (step->maskTarget.empty() || step->buttonTarget.empty()))
                slips.insert(lesson + "a step has no button in a hole");
        }
        if (std::ranges::count_if(steps, [](auto* step) { return step->confirm > 0; }) > 1)
            slips.insert(lesson + "two steps confirm, which skips a lesson");
    }
}

// What the game's reader lets pass without a word: it takes a broken number for 0, and skips
// headings and monsters that it doesn't know.
std::set<std::string> Slips() {
    std::set<std::string> slips;
    // The hook holds slips by reference, so it has to be taken off before this function returns.
    // The set keeps equal texts once, which turns a misspelled heading, met again in each row,
    // into a single slip.
    CsvReader::onRow = [&](const CsvRow& row, const Record& record) {
        for (size_t i = 0; i < row.cells.size(); ++i) {
            std::string column(row.source->columns[i]), cell(row.cells[i]);
            const Field* field = record.Find(column);
            if (!field)
                slips.insert(row.source->name + ": nobody reads the column " + column);
            else if (!IsWrittenAs(cell, field->type->kind))
                slips.insert(row.Place(column) + ": can't read " + cell);
            else if (column == "maskPadding" && !IsPadding(cell))
                slips.insert(row.Place(column) + ": not four whole numbers: " + cell);
            else if (column.starts_with("mobId") || column == "bossMobId")
                if (!cell.empty() && !CharacterCsvData::dict.contains(cell))
                    slips.insert(row.Place(column) + ": no monster " + cell);
        }
    };
    LevelCsvData::StaticInit();
    try {
        DataTables::LoadAll();
    } catch (const std::exception& error) {
        // A load that throws still leaves the slips met before it, and the exception becomes one
        // more.
        slips.insert(std::string("the loading ends: ") + error.what());
    }
    CsvReader::onRow = nullptr;
    AddGuideSlips(slips);
    return slips;
}

struct Slip {
    const char *file, *text, *slip;
};
std::set<std::string> SlipsWith(std::initializer_list<Slip> made) {
    auto folder = std::filesystem::temp_directory_path() / ("slips-" + std::to_string(getpid()));
    auto& roots = Resources::Roots();
    // The folder goes in front of the other roots so that its altered copies are found first.
    roots.insert(roots.begin(), folder);
    for (auto [file, text, slip] : made) {
        // Reading through Resources gives the copy written by an earlier turn, so several changes
        // to one table add up. Only the first occurrence of the text is replaced, and a text that
        // doesn't occur makes replace throw.
        std::string table = Resources::Text(file).value();
        WriteWholeFile(folder / file, table.replace(table.find(text), strlen(text), slip));
    }
    auto slips = Slips();
    roots.erase(roots.begin());
    std::filesystem::remove_all(folder);
    // Loads the real tables again for later tests, so it has to come after the root is taken out.
    Slips();
    return slips;
}

using testing::ContainsRegex;
using testing::UnorderedElementsAre;
}  // namespace

TEST(TableChecker, FindsNothingInTheGamesTables) { EXPECT_THAT(Slips(), testing::IsEmpty()); }

TEST(TableChecker, NamesWhatTheReaderLetsPass) {
    EXPECT_THAT(
        SlipsWith({{"tables/Monster.csv", ",1350,", ",135O,"},
                   {"tables/Level.csv", "monsterCount", "monsterCuont"},
                   {"tables/Chapter.csv", ",Wolf,", ",Wulf,"}}),
        UnorderedElementsAre(ContainsRegex("Monster.*2.*135O"),
                             ContainsRegex("Level.*monsterCuont"), ContainsRegex("Chapter.*Wulf")));
}

TEST(TableChecker, NamesWhatWouldStopTheGuide) {
    const char* guide = "tables/Guide.csv";
    EXPECT_THAT(SlipsWith({{guide, ",HunterFrame,", ",Frame,"},
                           {guide, "ButtonStar,ButtonStar", "ButtonStar,"},
                           {guide, ",,,Summon,Summon", ",1,,Summon,Summon"}}),
                UnorderedElementsAre("Guide 4: no target Frame", ContainsRegex("6.*no button"),
                                     ContainsRegex("8.*two steps confirm")));
    // Three numbers instead of four are noted by the hook first and then end the loading, hence
    // two slips.
    EXPECT_THAT(SlipsWith({{guide, "12,12,12,12", "12,12,12"}}),
                UnorderedElementsAre(ContainsRegex("Guide.*maskPadding.*12,12,12"),
                                     ContainsRegex("loading ends")));
}

TEST(TableChecker, EveryFileOfTextsIsOnTheirList) {
    const std::string list = Resources::Text("text/files.txt").value();
    // The first 5 characters, "text/", are cut off. The line breaks on both sides demand a whole
    // line of the list, so an entry can't stand on its first line.
    for (const std::string& name : Resources::Under("text", ".csv"))
        EXPECT_THAT(list, testing::HasSubstr("\n" + name.substr(5) + ".csv\n"))
            << "add it to assets/text/files.txt";
}
