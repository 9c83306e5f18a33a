#include <gtest/gtest.h>

#include <set>

#include "core/Error.h"
#include "data/DataTables.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"

namespace {
// The tables of the game itself, loaded as the game loads them.
class GameTables : public testing::Test {
protected:
    static void SetUpTestSuite() { DataTables::LoadAll(); }
};
}  // namespace

TEST_F(GameTables, EveryTableOfTheStartLoads) {
    DataTables::StaticInit();
    for (auto batch : {DataTables::FirstBatch(), DataTables::SecondBatch(), DataTables::Extras()})
        for (const DataTables::Table& table : batch)
            try {
                EXPECT_TRUE(table.load()) << table.name << " has no rows";
            } catch (const std::exception& error) {
                FAIL() << table.name << ": " << error.what();
            }
}

TEST_F(GameTables, StagesHaveMonstersPowersAndNeighbours) {
    const auto& stages = ChapterCsvData::chapterNumDict;
    size_t fields = 0;
    for (const auto& [num, stage] : stages) {
        if (!stage->IsChapterField())
            continue;
        ++fields;
        EXPECT_EQ(stage->monsterDatas.size(), 5u) << stage->uniqueId;
        EXPECT_GT(stage->recommendPower, 0) << stage->uniqueId;
        ASSERT_TRUE(stage->prevData) << stage->uniqueId;
        EXPECT_EQ(stage->prevData->nextData, stage);
    }
    EXPECT_EQ(fields, 678u);
    for (int chapter = 1; chapter <= 18; ++chapter)
        EXPECT_TRUE(ChapterCsvData::dictList.at(chapter).back()->IsChapterBossField()) << chapter;
    EXPECT_TRUE(stages.at(10100)->prevData->IsChapterVillage());
}
