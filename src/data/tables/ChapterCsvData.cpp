/*
 * Reads the stage table and derives each row's names, power figures, rewards and monster list from
 * it. Load does this in a single pass in table order: a row gets its names and neighbours first,
 * then its monsters, and only then its powers, which are averaged over those monsters. The results
 * go into three shared indexes, by id, by chapterNum and by chapter, and the quest texts are
 * filled at the very end. The battle queries work on a loaded row, and some also ask DataPorts for
 * the current battle.
 */
#include "data/tables/ChapterCsvData.h"

#include <cmath>

#include "data/DataPorts.h"
#include "data/GameConst.h"
#include "data/csv/CsvReader.h"
#include "data/rules/PowerRules.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

namespace {
// The step between numbers of three significant digits; smaller whole numbers stay as they are.
double ThreeDigitStep(double number) {
    // 12345 has its logarithm floored to 4, so the step is 10^2 = 100. The branch for small
    // numbers also keeps 0 away from the logarithm.
    return number < 1000 ? 1 : std::pow(10.0, std::floor(std::log10(number)) - 2);
}
}  // namespace

bool ChapterCsvData::IsChapterBossField() const {
    // The boss number is 11, 21 and 31 in chapters 1 to 3 and stays 41 from chapter 4 on.
    return (chapter >= 1 && chapter <= 3 && num == chapter * 10 + 1) || (chapter >= 4 && num == 41);
}

BattleType ChapterCsvData::GetBattleType() const {
    switch (chapter) {
        case 100:
            return BattleType::arcade;
        case 101:
            return BattleType::vr;
        case 102:
            return BattleType::labyrinth;
        case 103:
            return BattleType::defense;
        case 104:
            return BattleType::boss;
        // Fields, the village and the modes from 105 up all end here.
        default:
            return BattleType::chapter;
    }
}

int ChapterCsvData::GetMonsterLevel(int battleNum) const {
    // Each battle adds two levels: with mobLevel 10, battles 1, 2 and 3 give 10, 12 and 14. In the
    // arcade the first two are one lower, so 9, 11 and 14.
    int level = mobLevel + 2 * battleNum - 2;
    return IsChapterArcade() && (battleNum == 1 || battleNum == 2) ? level - 1 : level;
}

int ChapterCsvData::GetNeedClearWave() const {
    // The first arcade battle takes 5 waves whatever the row says; this looks at the battle being
    // played now, not at an argument.
    return IsChapterArcade() && DataPorts::battleNum() == 1 ? 5 : needClearWave;
}

double ChapterCsvData::GetChapterPower(const ChapterCsvData& data, int battleNum) {
    int monsterLevel = data.GetMonsterLevel(battleNum);
    const ChapterCsvData* place = &data;
    if (data.IsChapterDefense()) {
        constexpr const char* borrowed[] = {"arcade", "vr", "labyrinth"};
        // Defence is rated by the monsters of other modes: battle 1 takes vr, 2 labyrinth, 3
        // arcade, then round again. The level still comes from the defence row. Those rows must
        // have their monsters already, so ask for defence only after Load.
        place = dict.at(borrowed[battleNum % 3]);
    }
    const LevelCsvData& level = LevelCsvData::At(monsterLevel);
    double sum = 0;
    int count = 0;
    for (const CharacterCsvData* monster : place->monsterDatas) {
        // Slimes and the higher ranks stay out of both the sum and the count, so they do not shift
        // the average.
        if (monster->uniqueId == "Slime" || monster->rank > Rank::uncommon)
            continue;
        double growth =
            GameConst::GradeIncreaseRates[size_t(monster->rank) + 1] * level.monsterIncrease;
        // Toughness, which is both armours plus a tenth of the life, is weighted by critical
        // resistance; attack is weighted by critical chance and strength.
        sum +=
            (growth * monster->physicalArmor + growth * level.mosterMoreLife * monster->life * 0.1 +
             growth * monster->magicalArmor) *
                PowerRules::CriticalDefence(monster->criticalResist) +
            growth * monster->attack *
                PowerRules::CriticalAttack(monster->criticalRatePoint, monster->criticalValue);
        ++count;
    }
    // A stage without counted monsters is worth 0; this also prevents a division by zero.
    if (count == 0)
        return 0;
    // The factor climbs without a jump: 4.5 up to level 3, 6 at level 4, 7.5 from level 5.
    double factor = monsterLevel < 3 ? 4.5 : monsterLevel < 6 ? monsterLevel * 1.5 : 7.5;
    return std::floor(sum / count * factor);
}

void ChapterCsvData::SetNames(ChapterCsvData* previous) {
    // Until here `name` holds the text from the table; for a field stage its translation is a
    // pattern that still takes chapter and number.
    name = LocalizeManager::GetString(name);
    if (!IsChapterField()) {
        shortName = name;
        return;
    }
    name = Format(name, chapter, num);
    shortName = Format(LocalizeManager::GetString("챕터 {0}-{1}"), chapter, num);
    // `previous` is the row just ahead in the table, whatever its kind, so table order decides the
    // neighbours.
    if (previous)
        previous->nextData = this;
    prevData = previous;
}

void ChapterCsvData::SetPowers() {
    // Rows that leave here keep the powers that were read from the table.
    if (!IsChapterField() || mobLevel < 2)
        return;
    double power = GetChapterPower(*this, 1);
    double needed = mobLevel < 3 ? 0 : std::floor(power * 0.177777);
    double step = ThreeDigitStep(needed);
    // The needed power is rounded down, the recommended one to the nearest step. A power of 12345
    // needs 2194, cut to 2190, and recommends 12300.
    needPower = step * std::floor(needed / step);
    step = ThreeDigitStep(power);
    recommendPower = step * std::floor(power / step + 0.5);
}

void ChapterCsvData::SetRewards() {
    rewards.clear();
    for (auto [type, amount, id] : {std::tuple(rewardType1, rewardAmount1, rewardId1),
                                    std::tuple(rewardType2, rewardAmount2, rewardId2),
                                    std::tuple(rewardType3, rewardAmount3, rewardId3)})
        if (type != VEKReward::Type::none)
            rewards.emplace_back(type, amount, id);
    // Gold and ingots are added even when the row names no other reward, so they are the last two
    // entries.
    rewards.emplace_back(VEKReward::Type::gold, rewardGoldFirst);
    rewards.emplace_back(VEKReward::Type::ingot, rewardGoldFirst * GameConst::IngotRate);

    dropDataLists.clear();
    for (VEKReward::Type type :
         {VEKReward::Type::gold, VEKReward::Type::ingot, VEKReward::Type::dummyWeapon,
          VEKReward::Type::dummyArmor, VEKReward::Type::dummyAccessory})
        dropDataLists.emplace_back(type, 0);
}

void ChapterCsvData::StaticInit() {
    dict.clear();
    chapterNumDict.clear();
    dictList.clear();
}

bool ChapterCsvData::Load() {
    StaticInit();
    OrderedMap<std::string, ChapterCsvData*> rows;
    bool read = CsvReader::ReadObject(rows, "uniqueId", "Tables/Brannic - Chapter");
    // Whatever was read is kept even if reading failed, but then nothing is derived from it.
    dict = std::move(rows);
    if (!read)
        return false;
    ChapterCsvData* previous = nullptr;
    for (auto& [id, row] : dict) {
        row->SetNames(previous);
        for (const std::string* mob :
             {&row->mobId1, &row->mobId2, &row->mobId3, &row->mobId4, &row->bossMobId})
            if (CharacterCsvData** monster = CharacterCsvData::dict.Find(*mob))
                row->monsterDatas.push_back(*monster);
        // Must follow the loop above, since the power is averaged over monsterDatas. Mob ids that
        // match no fighter were left out there.
        row->SetPowers();
        row->SetRewards();
        dictList[row->chapter].push_back(row);
        if (chapterNumDict.contains(row->chapterNum))
            throw Error(ErrorKind::duplicateKey, "Chapter " + id + ": its chapterNum " +
                                                     std::to_string(row->chapterNum) +
                                                     " is taken already");
        chapterNumDict.Add(row->chapterNum, row);
        previous = row;
    }
    QuestCsvData::FillDescriptions();
    return true;
}

DropData::DropData(const std::string& equipmentId, float dropMin, float dropMax)
    : csvData(EquipmentCsvData::dict.at(equipmentId)), dropMin(dropMin), dropMax(dropMax) {}
