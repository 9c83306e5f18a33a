/*
 * Checks the rows in LocalizeCsvData::dict against the places whose text depends on them. The
 * fixture empties and loads that shared table once, and the tests look keys up in it or walk
 * through it. Keys come from Korean cells in the CSV tables, from string literals in the sources
 * and from text attributes in the XML of the screens. The last test also changes the static
 * LocalizeManager::type and sets it back to KO at its end.
 */
#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <regex>
#include <set>

#include "core/text/StringUtil.h"
#include "data/VEKReward.h"
#include "data/csv/CsvReader.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/res/Resources.h"

namespace {
namespace fs = std::filesystem;

// Korean syllables run from U+AC00 to U+D7A3, which UTF-8 writes as EA B0 80 to ED 9E A3, so a
// first byte in EA to ED with a continuation byte after it counts. The sum i + 2 also holds for
// texts under two bytes, where size() - 2 would wrap round.
bool IsKorean(std::string_view text) {
    for (size_t i = 0; i + 2 < text.size(); ++i)
        if (uint8_t(text[i]) >= 0xEA && uint8_t(text[i]) <= 0xED && (text[i + 1] & 0xC0) == 0x80)
            return true;
    return false;
}

// Endings carry their dot, as extension() does. A folder that does not exist throws, so a wrong
// path fails the test instead of passing it with no files.
std::vector<fs::path> FilesBelow(const char* folder, std::set<std::string> endings) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(PROJECT_DIR) / folder))
        if (endings.contains(entry.path().extension().string()))
            files.push_back(entry.path());
    return files;
}

void ExpectTranslated(const std::string& key, const std::string& where) {
    auto row = LocalizeCsvData::dict.Find(key);
    if (!row) {
        ADD_FAILURE() << where << ": no translation of \"" << key << "\"";
        return;
    }
    for (size_t i = 0; i < (*row)->allLanguages.size(); ++i)
        if ((*row)->allLanguages[i].empty())
            ADD_FAILURE() << "\"" << key << "\" lacks " << EnumName(LocalizeManager::Type(i));
}

class Translations : public testing::Test {
protected:
    static void SetUpTestSuite() {
        LocalizeCsvData::dict.clear();
        ASSERT_TRUE(LocalizeCsvData::LoadSync());
    }
};
}  // namespace

// Every Korean text of the tables and of the code stands in assets/text with seven translations.
TEST_F(Translations, NothingIsLeftInKorean) {
    for (const fs::path& file : FilesBelow("assets/tables", {".csv"})) {
        CsvTable table;
        table.Add(file.filename().string(), ReadWholeFile(file).value());
        for (const CsvRow& row : table.rows)
            for (size_t i = 0; i < row.cells.size(); ++i)
                if (IsKorean(row.cells[i]))
                    ExpectTranslated(std::string(row.cells[i]), row.Place(row.source->columns[i]));
    }

    // The literals must be the whole argument list, and neighbours such as "ab" "cd" are caught
    // together as one argument.
    const std::regex call(
        R"re((?:GetString|\bLC|AlertUI::Show)\(\s*((?:"(?:[^"\\]|\\.)*"\s*)+)\))re");
    const std::regex piece(R"re("((?:[^"\\]|\\.)*)")re");
    for (const fs::path& file : FilesBelow("src", {".cpp", ".h"})) {
        std::string code = ReadWholeFile(file).value();
        for (std::sregex_iterator at(code.begin(), code.end(), call), end; at != end; ++at) {
            std::string pieces = (*at)[1], key;
            for (std::sregex_iterator part(pieces.begin(), pieces.end(), piece); part != end;
                 ++part)
                key += (*part)[1];
            // The pieces still have their source spelling, with a line break as backslash and n,
            // so the key is unescaped before the lookup.
            if (IsKorean(key))
                ExpectTranslated(StringUtil::Unescape(key, true), file.filename().string());
        }
    }
}

// Of two rows with one Korean text the second would never be read.
TEST_F(Translations, NoTextStandsTwice) {
    // A list keeps both rows of a repeated key; insert then returns false for the second.
    std::vector<LocalizeCsvData*> rows;
    CsvReader::ReadList(rows, "Tables/Brannic - Local");
    std::set<std::string> keys;
    for (const LocalizeCsvData* row : rows)
        EXPECT_TRUE(keys.insert(row->Key).second) << row->Key;
}

TEST_F(Translations, PlaceholdersSurvive) {
    const std::regex placeholder(R"(\{\d\})");
    for (const auto& [key, row] : LocalizeCsvData::dict) {
        // A multiset lets a language change the order but not the number: {1} of {0} matches {0}
        // of {1}, while {0} used twice does not match one {0}.
        auto count = [&](const std::string& text) {
            std::multiset<std::string> found;
            for (std::sregex_iterator at(text.begin(), text.end(), placeholder), end; at != end;
                 ++at)
                found.insert(at->str());
            return found;
        };
        for (const std::string& text : row->allLanguages)
            EXPECT_EQ(count(text), count(row->allLanguages[0])) << text;
    }
}

// "[Exchange]" in what explains a thing sends the player to a tab or a door of that name.
TEST_F(Translations, NamesInBracketsStandOnScreens) {
    // One index serves labels, allLanguages and the cells of rewards.csv, so all three need the
    // same order of languages. The bracket pattern leaves out braces, so [{0}] is not taken for a
    // name.
    std::array<std::set<std::string>, 8> labels;
    const std::regex label(R"re(text="([^"]+)")re"), bracket(R"(\[([^\]{}]+)\])");
    for (const char* folder : {"assets/templates/ui", "assets/screens"})
        for (const fs::path& file : FilesBelow(folder, {".xml"})) {
            const std::string xml = ReadWholeFile(file).value();
            for (std::sregex_iterator at(xml.begin(), xml.end(), label), end; at != end; ++at)
                if (auto row = LocalizeCsvData::dict.Find((*at)[1].str()))
                    for (size_t i = 0; i < labels.size(); ++i)
                        labels[i].insert((*row)->allLanguages[i]);
        }
    CsvTable rewards;
    rewards.Add("rewards", ReadWholeFile(PROJECT_DIR "/assets/text/tables/rewards.csv").value());
    for (const CsvRow& row : rewards.rows)
        for (size_t i = 0; i < row.cells.size(); ++i) {
            const std::string text(row.cells[i]);
            for (std::sregex_iterator at(text.begin(), text.end(), bracket), end; at != end; ++at)
                EXPECT_TRUE(labels[i].contains((*at)[1])) << text;
        }
}

TEST_F(Translations, RewardsAndStatsReadInEveryLanguage) {
    // The type is static and outlives the test. The checks below are EXPECT, which go on after a
    // failure, so the last line still restores it.
    LocalizeManager::type = LocalizeManager::Type::EN;
    for (RewardType type : EnumValues<RewardType>()) {
        VEKReward reward(type, 1, "id");
        EXPECT_FALSE(IsKorean(reward.GetShopRewardText())) << EnumName(type);
        EXPECT_FALSE(IsKorean(VEKReward::GetShopRewardName(type))) << EnumName(type);
    }
    for (AttributeType type : EnumValues<AttributeType>())
        EXPECT_FALSE(IsKorean(EquipmentCsvData::GetAttributeTypeStr(type))) << EnumName(type);
    EXPECT_EQ(VEKReward::GetShopRewardTextFromType(RewardType::dice),
              "Dice\nEarns prizes under [Dice] in the events");
    EXPECT_EQ(VEKReward(RewardType::craft, 3, "rope").GetShopRewardText(), "rope +3");
    EXPECT_EQ(VEKReward::GetShopRewardTextFromType(RewardType::exp), "");
    LocalizeManager::type = LocalizeManager::Type::KO;
}
