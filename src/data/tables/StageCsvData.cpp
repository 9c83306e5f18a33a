/*
 * Loads stages, dungeons and raids and turns their numbered monster and boss columns into lineups.
 * SetLineup gives a row its type, its place and fresh lists; Load then swaps in the shared spirits
 * for some stages and empties the monster lists of raids. The main list collects the stages of all
 * groups and sorts them by level.
 */
#include "data/tables/StageCsvData.h"

#include <algorithm>

#include "data/csv/CsvReader.h"

namespace {
constexpr float bossGrade = 8;

// Joins element and title, so "Spirit" yields "FireSpirit", "WaterSpirit" and so on, all of the
// same grade.
std::shared_ptr<StageCsvData::Lineup> Spirits(const std::string& title, float grade) {
    auto lineup = std::make_shared<StageCsvData::Lineup>();
    for (const char* kind : {"Fire", "Water", "Life", "Dark", "Light"})
        lineup->push_back({kind + title, grade});
    return lineup;
}
}  // namespace

std::string StageCsvData::GetTitle() const {
    return uniqueId == "tower" ? title : title + " Lv." + std::to_string(level);
}

void StageCsvData::StaticInit() {
    dict.clear();
    dungeonList.clear();
    raidList.clear();
    mainStageList.clear();
    // Gives up just this class's hold; stages that still point to the lineups keep them alive.
    spiritMonsters.reset();
    spiritBossMonsters.reset();
}

void StageCsvData::SetLineup(Type newType, int place) {
    type = newType;
    idx = place;
    runMonsters = std::make_shared<Lineup>();
    runBossMonsters = std::make_shared<Lineup>();
    for (const auto& [id, grade] :
         {std::tie(monsterId1, monsterGrade1), std::tie(monsterId2, monsterGrade2),
          std::tie(monsterId3, monsterGrade3)})
        if (!id.empty())
            runMonsters->push_back({id, grade});
    for (const std::string* id : {&bossId1, &bossId2, &bossId3})
        if (!id->empty())
            runBossMonsters->push_back({*id, bossGrade});
}

bool StageCsvData::Load() {
    dict.clear();
    dungeonList.clear();
    raidList.clear();
    if (!CsvReader::ReadListObject(dict, "uniqueId", "Tables/캐릭터정보 - StageC") ||
        !CsvReader::ReadList(dungeonList, "Tables/Quillane - Dungeon") ||
        !CsvReader::ReadList(raidList, "Tables/Quillane - Raid"))
        return false;
    spiritMonsters = Spirits("Spirit", 1.2f);
    spiritBossMonsters = Spirits("SpiritKing", bossGrade);
    for (auto& [id, stages] : dict)
        for (size_t i = 0; i < stages.size(); ++i) {
            // The place counts within the stages of one id, not within mainStageList.
            stages[i]->SetLineup(Type::stage, int(i));
            mainStageList.push_back(stages[i]);
            if (stages[i]->backgroundId == "Glassland") {
                // Replaces what SetLineup built from the row's own columns.
                stages[i]->runMonsters = spiritMonsters;
                stages[i]->runBossMonsters = spiritBossMonsters;
            }
        }
    // Stable, so stages of equal level keep the order in which they were collected.
    std::ranges::stable_sort(mainStageList, {}, &StageCsvData::level);
    for (size_t i = 0; i < dungeonList.size(); ++i)
        dungeonList[i]->SetLineup(Type::dungeon, int(i));
    for (size_t i = 0; i < raidList.size(); ++i) {
        raidList[i]->SetLineup(Type::dungeon, int(i));
        // Raids fight bosses alone; the list is the raid's own, so clearing it touches no other
        // row.
        raidList[i]->runMonsters->clear();
    }
    return true;
}
