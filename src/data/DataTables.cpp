/*
 * Lists the game's data tables in three batches and empties or loads them through the function
 * pointers in each row. LoadAll first resets everything, then loads batch after batch in the order
 * of the rows and throws at the first required table that yields nothing. A reset also runs once
 * at program load and covers tables that are in no batch.
 */
#include "data/DataTables.h"

#include "core/Error.h"
#include "data/tables/ChangeEventCsvData.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/CostumeCsvData.h"
#include "data/tables/CraftCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/GuideCsvData.h"
#include "data/tables/GuildBonusCsvData.h"
#include "data/tables/ItemTables.h"
#include "data/tables/LevelCsvData.h"
#include "data/tables/MissionPassCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "data/tables/ReinBonusCsvData.h"
#include "data/tables/SetBonusCsvData.h"
#include "data/tables/ShopCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "data/tables/SkillUpgradeCsvData.h"
#include "data/tables/StageCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "engine/base/ProgramLoad.h"

namespace {
using Table = DataTables::Table;

// A null reset means the table is reset elsewhere: Level at program load, Monster through the
// Character row, whose class it shares. A final true marks a table that may be empty.
const Table firstBatch[] = {
    {"Level", nullptr, LevelCsvData::Load},
    {"Character", CharacterCsvData::StaticInit, CharacterCsvData::Load},
    {"Upgrade", CharacterUpgradeCsvData::StaticInit, CharacterUpgradeCsvData::Load},
    {"Shop", ShopCsvData::StaticInit, ShopCsvData::Load},
    {"Summon", SummonRateCsvData::StaticInit, SummonRateCsvData::Load},
    {"Quest", QuestCsvData::StaticInit, QuestCsvData::Load},
    {"Guide", GuideCsvData::StaticInit, GuideCsvData::Load, true},
    {"Change", ChangeEventCsvData::StaticInit, ChangeEventCsvData::Load, true},
    {"Skill", SkillCsvData::StaticInit, SkillCsvData::Load},
};
const Table secondBatch[] = {
    {"Equipment", EquipmentCsvData::StaticInit, EquipmentCsvData::Load},
    {"Monster", nullptr, CharacterCsvData::LoadMonsters},
    {"Chapter", ChapterCsvData::StaticInit, ChapterCsvData::Load},
    {"Mission", MissionPassCsvData::StaticInit, MissionPassCsvData::Load, true},
};
const Table extras[] = {
    {"TreasureBox", TreasureBoxCsvData::StaticInit, TreasureBoxCsvData::Load},
};

// Level is named here because its row has no reset for DataTables::StaticInit to call.
const AtProgramLoad reset(20, [] {
    LevelCsvData::StaticInit();
    DataTables::StaticInit();
    // Tables that nothing loads yet stay empty.
    CraftCsvData::StaticInit();
    EquipmentDropCsvData::StaticInit();
    ReinBonusCsvData::StaticInit();
    SkillUpgradeCsvData::StaticInit();
    StageCsvData::StaticInit();
});
}  // namespace

std::span<const Table> DataTables::FirstBatch() { return firstBatch; }
std::span<const Table> DataTables::SecondBatch() { return secondBatch; }
std::span<const Table> DataTables::Extras() { return extras; }

// Add a table outside the batches here by hand if it has to be emptied before each LoadAll.
void DataTables::StaticInit() {
    for (std::span<const Table> batch : {FirstBatch(), SecondBatch(), Extras()})
        for (const Table& table : batch)
            if (table.staticInit)
                table.staticInit();
    // The game leaves these out, but whoever loads them must not keep them in the old language.
    CostumeCsvData::StaticInit();
    GuildBonusCsvData::StaticInit();  // no bonus reaches the stats: a vote would buy nothing
    SetBonusCsvData::StaticInit();
}

// load comes first in the condition, so optional tables are loaded too and only their failure is
// ignored. After a throw the earlier tables stay filled: if Quest fails, Level to Summon are
// loaded and Guide onwards are not.
void DataTables::LoadAll() {
    StaticInit();
    for (std::span<const Table> batch : {FirstBatch(), SecondBatch(), Extras()})
        for (const Table& table : batch)
            if (!table.load() && !table.mayBeEmpty)
                throw Error(ErrorKind::notFound,
                            "tables/" + std::string(table.name) + " is missing or has no rows");
}

// Judged by the Upgrade table alone, the third that LoadAll loads, so it doesn't tell whether the
// later ones are in.
bool DataTables::AreLoaded() { return !CharacterUpgradeCsvData::dict.empty(); }
