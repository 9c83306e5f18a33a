/*
 * Feeds small tables to CsvReader and to the game's own table classes and checks the rows, keys
 * and errors that come out. Texts go in directly through ReadListBytes, or through files that
 * Write puts into a temporary folder standing first among the resource roots, so a test's table
 * hides the game's table of the same name. The table classes keep their rows in static members, so
 * each Load is checked before the next one of that class.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "data/csv/CsvReader.h"
#include "data/csv/TableCipher.h"
#include "data/enums/Element.h"
#include "data/tables/GuildBonusCsvData.h"
#include "data/tables/ReinBonusCsvData.h"
#include "data/tables/SetBonusCsvData.h"
#include "data/tables/SkillUpgradeCsvData.h"
#include "data/tables/StageCsvData.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/res/Resources.h"
#include "engine/text/DateTime.h"

namespace {
// The numbers start at -1 so that a member left alone can be told from one read as 0.
struct Toy {
    FIELDS(Toy, id, count, big, weight, alive, element, parts)

    std::string id = "none yet";
    int count = -1;
    int64_t big = -1;
    float weight = -1;
    bool alive = false;
    Element element = Element::dark;
    std::vector<int> parts{7};
};

// A folder of assets that a test writes itself; it is searched before the game's own.
class Csv : public testing::Test {
protected:
    void SetUp() override {
        // The process id keeps test programs that run at the same time out of each other's
        // folders.
        folder = std::filesystem::temp_directory_path() / ("toys" + std::to_string(::getpid()));
        std::filesystem::create_directories(folder / "tables");
        Resources::Roots().insert(Resources::Roots().begin(), folder);
    }
    void TearDown() override {
        // Takes off whatever root stands first, so a test must not put another one before the
        // folder and leave it there.
        Resources::Roots().erase(Resources::Roots().begin());
        std::filesystem::remove_all(folder);
    }
    void Write(const std::string& name, const std::string& text) {
        std::filesystem::path file = folder / "tables" / name;
        // The name may hold a folder of its own, as "Box/a.csv" does.
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    std::filesystem::path folder;
};

std::vector<Toy*> Toys(std::string_view text) {
    std::vector<Toy*> toys;
    CsvReader::ReadListBytes(toys, text);
    return toys;
}

// Gives the message of an Error, or an empty text when nothing was thrown. Exceptions of other
// types pass through and fail the test.
std::string ErrorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}
}  // namespace

TEST_F(Csv, CellsAndRecords) {
    struct Case {
        const char *cell, *value;
    };
    // Outer spaces go, tabs and inner spaces stay. Quotes count as such when they enclose the
    // whole cell, and may then hold commas, line breaks and doubled quotes; in "odd"x they are
    // ordinary characters.
    for (const Case& c : std::initializer_list<Case>{{"  two  words ", "two  words"},
                                                     {"\ttab\t", "\ttab\t"},
                                                     {" \"a, b\" ", "a, b"},
                                                     {"\"say \"\"hi\"\"\"", "say \"hi\""},
                                                     {"\"one\ntwo\"", "one\ntwo"},
                                                     {"\"odd\"x", "\"odd\"x"},
                                                     {"5\" wide", "5\" wide"}}) {
        // The mark, the blank lines around the table and the mixed line ends must neither become
        // rows nor hide the header, so exactly one row is left.
        auto toys = Toys("\xEF\xBB\xBF\n  \r\nid,count\r\n" + std::string(c.cell) + ",3\r\n\n");
        ASSERT_EQ(toys.size(), 1u) << c.cell;
        EXPECT_EQ(toys[0]->id, c.value);
        EXPECT_EQ(toys[0]->count, 3) << c.cell;
    }
    // The later of two columns counts, a short record keeps the defaults, a nameless column drops.
    auto toys = Toys("count,,count,id\n1,x,2,a\n1\n\"never closed,2,3");
    // The record whose quote never closes still makes a row.
    ASSERT_EQ(toys.size(), 3u);
    EXPECT_EQ(toys[0]->count, 2);
    EXPECT_EQ(toys[1]->count, 1);
    EXPECT_EQ(toys[1]->id, "none yet");
}

TEST_F(Csv, CellsBecomeValues) {
    // A cell must be a whole number from end to end: 1.5 gives 0, not 1, and 2147483648, one above
    // the largest int, gives 0 instead of wrapping. An empty cell also gives 0, while a missing
    // one would leave -1.
    for (auto [cell, value] : std::initializer_list<std::pair<const char*, int>>{
             {"007", 7}, {" -5", -5}, {"1.5", 0}, {"\"1,000\"", 0}, {"", 0}, {"2147483648", 0}})
        EXPECT_EQ(Toys("id,count\na," + std::string(cell))[0]->count, value) << cell;
    // Unlike int, float accepts thousands separators. 1e99 is too large for it and gives 0, not
    // infinity.
    for (auto [cell, value] : std::initializer_list<std::pair<const char*, float>>{
             {"1e3", 1000}, {"\"1,234.5\"", 1234.5f}, {".5", 0.5f}, {"x", 0}, {"", 0}, {"1e99", 0}})
        EXPECT_EQ(Toys("id,weight\na," + std::string(cell))[0]->weight, value) << cell;
    for (auto [cell, value] : std::initializer_list<std::pair<const char*, bool>>{
             {"1", true}, {"TRUE", true}, {"true", true}, {"0", false}, {"on", false}})
        EXPECT_EQ(Toys("id,alive\na," + std::string(cell))[0]->alive, value) << cell;
    // An enum cell may hold the name or the number of its value.
    for (auto [cell, value] : std::initializer_list<std::pair<const char*, Element>>{
             {"fire", Element::fire}, {"2", Element::water}, {"", Element::dark}})
        EXPECT_EQ(Toys("id,element\na," + std::string(cell))[0]->element, value) << cell;
    // The column for a list member is passed over, so parts keeps its default.
    EXPECT_EQ(Toys("id,parts\na,3")[0]->parts, std::vector{7});
}

TEST_F(Csv, KeysKeepTheirFirstPlace) {
    Write("Toys.csv", "id,count\na,1\nb,2\na,3\n,4\n");
    OrderedMap<std::string, Toy*> single;
    // The part of the resource name before the dash is not in the file's name: this reads
    // tables/Toys.csv.
    EXPECT_TRUE(CsvReader::ReadObject(single, "id", "Tables/Brannic - Toys"));
    // Key a comes twice: it keeps its first place but holds the later row, with count 3. The row
    // with an empty key is left out.
    EXPECT_EQ(single.Keys(), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(single.at("a")->count, 3);

    OrderedMap<std::string, std::vector<Toy*>> grouped;
    EXPECT_TRUE(CsvReader::ReadListObject(grouped, "id", "Tables/Brannic - Toys"));
    EXPECT_EQ(grouped.at("a").size(), 2u);

    OrderedMap<std::string, Toy*> none;
    // A key column that the table lacks and a table that does not exist both answer false instead
    // of throwing.
    EXPECT_FALSE(CsvReader::ReadObject(none, "name", "Tables/Brannic - Toys"));
    EXPECT_FALSE(CsvReader::ReadObject(none, "id", "Tables/Brannic - Nothing"));

    // Many hands, one table.
    Write("Box/b.csv", "count,id\n2,b\n");
    // A name that stands for a folder joins the tables in it. Each has its own header, so their
    // columns may differ. The file a.csv is written second yet read first, so the order follows
    // the names.
    Write("Box/a.csv", "id\na\n");
    std::vector<Toy*> joined;
    EXPECT_TRUE(CsvReader::ReadList(joined, "Tables/Brannic - Box"));
    ASSERT_EQ(joined.size(), 2u);
    EXPECT_EQ(joined[1]->count, 2);
}

TEST_F(Csv, DamageIsNamedAndNeverCrashes) {
    std::string good = "id,element\na,fire\nb,GOLD\n";
    std::string secret = TableCipher::Encipher("id,count\na,5\n", TableCipher::Key{1, 2, 3});
    struct Case {
        const char* what;
        std::string text;
        const char* message;  // part of it; none for a table without rows
    };
    for (const Case& c : std::initializer_list<Case>{
             {"unknown member", good, "tables/Bad.csv, line 3, column element: \"GOLD\""},
             {"too many cells", "id\na,\n", "tables/Bad.csv, line 2"},
             {"endless cell", "id\n" + std::string(40000, 'x'), "tables/Bad.csv, line 2"},
             {"cut off", secret.substr(0, secret.size() - 8), "tables/Bad.csv"},
             {"three signs of padding", "abcde===", "tables/Bad.csv"},
             {"empty", "", nullptr},
             {"blank", " \n \n", nullptr},
             {"header only", "id,count\n", nullptr}}) {
        Write("Bad.csv", c.text);
        std::vector<Toy*> toys;
        // Starts as true so that the false expected below can come from ReadList alone.
        bool read = true;
        std::string error =
            ErrorOf([&] { read = CsvReader::ReadList(toys, "Tables/Brannic - Bad"); });
        if (c.message) {
            EXPECT_NE(error.find(c.message), error.npos) << c.what << ": " << error;
        } else {
            EXPECT_EQ(error, "") << c.what;
            EXPECT_FALSE(read) << c.what;
        }
        // Rows before the damage may already be in the list: the first case has one good row ahead
        // of GOLD.
        EXPECT_TRUE(c.message == nullptr || toys.size() < 2) << c.what;
    }
    // Line breaks around an enciphered table do no harm, and ReadList is handed no key.
    Write("Bad.csv", "\n" + secret + "\n");
    std::vector<Toy*> toys;
    EXPECT_TRUE(CsvReader::ReadList(toys, "Tables/Brannic - Bad"));
    EXPECT_EQ(toys.at(0)->count, 5);
}

namespace {
struct Feast {
    FIELDS(Feast, id, day)
    std::string id;
    DateTimeOffset day;
};
}  // namespace

TEST_F(Csv, DatesAreReadOrFailTheTable) {
    std::vector<Feast*> feasts;
    CsvReader::ReadListBytes(feasts, "id,day\na,2026-01-05T03:00:00Z\nb,\n");
    // 03:00 in UTC and 12:00 at +09:00 are the same moment.
    EXPECT_EQ(feasts.at(0)->day, DateTimeOffset::Parse("2026-01-05T12:00:00+09:00"));
    EXPECT_EQ(feasts.at(1)->day, DateTimeOffset());
    // An unreadable number becomes 0, but an unreadable date fails the table.
    EXPECT_THROW(CsvReader::ReadListBytes(feasts, "id,day\na,soon\n"), Error);
}

TEST_F(Csv, ATaskGetsItsTableOrItsErrorInALaterFrame) {
    Write("Toys.csv", "id,count\na,12\nb,012\n");
    // Both settings of the clock must give the same results.
    for (bool simulated : {false, true}) {
        Clock::simulated = simulated;
        auto good = CsvReader::ReadIntListObjectAsync<Toy>("count", "Tables/Brannic - Toys");
        auto bad = CsvReader::ReadIntListObjectAsync<Toy>("id", "Tables/Brannic - Toys");
        // Even a table that could be read at once is not ready before a frame has run.
        EXPECT_FALSE(good.IsDone());
        while (!good.IsDone() || !bad.IsDone())
            Loop::Frame();
        // Keys are compared as numbers, so 12 and 012 share one group.
        EXPECT_EQ(good.Result().second.at(12).size(), 2u);
        // The ids are no numbers. The error stays in the task and comes out when its result is
        // asked for.
        EXPECT_THROW(bad.Result(), Error);
    }
}

// Nothing loads these when the game starts.
TEST_F(Csv, BonusesAndLineups) {
    Write("GuildBonus.csv", "type,level\n2,1\n1,1\n2,5\n");
    EXPECT_TRUE(GuildBonusCsvData::Load());
    // The idx counts within a type, not within the table: the second row is the first of type 1
    // and gets 0, the third is the second of type 2 and gets 1.
    EXPECT_EQ(GuildBonusCsvData::list[1]->idx, 0);
    EXPECT_EQ(GuildBonusCsvData::typeDictList.at(2)[1]->idx, 1);

    Write("SetB.csv",
          "uniqueId,type,desc,rewardType,rewardAmount\na,setMonster,"
          "공격력 {0}% 증가 {1},dia,5\n");
    EXPECT_TRUE(SetBonusCsvData::Load());
    const SetBonusCsvData& set = *SetBonusCsvData::typeDictList.at("setMonster")[0];
    // A percent sign right behind a placeholder belongs inside the colour.
    EXPECT_EQ(set.descGreenColored,
              "공격력 <color=#00ff00>{0}%</color> 증가 <color=#00ff00>{1}</color>");
    EXPECT_EQ(set.reward.amount, 5);
    // A set that names an unknown piece must fail the load.
    Write("SetB.csv", "uniqueId,setId1\na,no such piece\n");
    EXPECT_THROW(SetBonusCsvData::Load(), std::exception);

    Write("ReinBonus.csv", "group,bonusSub\n7,\"boss,fire\"\n");
    EXPECT_TRUE(ReinBonusCsvData::Load());
    using enum ReinBonusCsvData::BonusSub;
    EXPECT_EQ(ReinBonusCsvData::dict.at(7)[0]->bonusSubs, (std::vector{boss, fire}));
    // The comma at the end leaves an empty name, which is an error and is not skipped.
    Write("ReinBonus.csv", "group,bonusSub\n7,\"boss,\"\n");
    EXPECT_THROW(ReinBonusCsvData::Load(), Error);

    Write("SkillUpgrade.csv", "x2,x5\n2,5\n4,25\n9,9\n");
    EXPECT_TRUE(SkillUpgradeCsvData::Load());
    // The list is made from a column, not from a row, and the last row, 9,9, is not in it.
    EXPECT_EQ(SkillUpgradeCsvData::dict.at("x5"), (std::vector{5.f, 25.f}));

    Write("StageC.csv",
          "uniqueId,title,level,backgroundId,monsterId2,monsterGrade2\n"
          "cave,Cave,5,,Slime,2\ncave,Cave,3,Glassland,Slime,2\ntower,Tower,4,,,\n");
    Write("Dungeon.csv", "level,monsterId1,monsterGrade1,bossId1\n1,Slime,1.5,Ogre\n");
    Write("Raid.csv", "level,monsterId1,bossId2\n1,Slime,Ogre\n");
    EXPECT_TRUE(StageCsvData::Load());
    std::string titles;
    for (const StageCsvData* stage : StageCsvData::mainStageList)
        titles += stage->GetTitle() + ", ";
    // Stages are sorted by level, 3, 4, 5, against their order in the file. The two caves share a
    // title and get their level added; the single tower does not.
    EXPECT_EQ(titles, "Cave Lv.3, Tower, Cave Lv.5, ");
    EXPECT_EQ(StageCsvData::dict.at("cave")[0]->runMonsters->at(0).grade, 2);
    // Both cave rows name the same monster and grade, but the second entry uses the shared
    // spiritMonsters.
    EXPECT_EQ(StageCsvData::dict.at("cave")[1]->runMonsters, StageCsvData::spiritMonsters);
    // The table gives no grade for the boss; 8 comes from the loading.
    EXPECT_EQ(StageCsvData::dungeonList[0]->runBossMonsters->at(0).grade, 8);
    // A raid passes over monsterId1 and keeps its boss alone, though that stands in the second
    // boss column.
    EXPECT_TRUE(StageCsvData::raidList[0]->runMonsters->empty());
    EXPECT_EQ(StageCsvData::raidList[0]->runBossMonsters->size(), 1u);
}

TEST_F(Csv, ABoxWithAmountsButNoRatesFailsItsTable) {
    // Two amounts stand against an empty cell of rates, so the lists do not match.
    Write("TreasureBox.csv", "idx,type1,amounts1,rates1\n0,gold,\"1,2\",\n");
    EXPECT_THROW(TreasureBoxCsvData::Load(), Error);
}
