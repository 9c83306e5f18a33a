/*
 * Works out waves, experience, rewards and music from its arguments and the data tables, without
 * keeping any state between calls. GetWave folds a running wave number into the needed ones, and
 * the resulting Wave feeds the choice of monsters, their number and the boss limit. Kill values
 * depend on whether the chapter is a dungeon and on the monster's rank. One table of dungeons
 * supplies record fields, quests, pay rates and music, and callers treat a missing entry as a mode
 * without them.
 */
#include "battle/stage/StageRules.h"

#include <algorithm>
#include <cmath>

#include "data/tables/LevelCsvData.h"

StageRules::Wave StageRules::GetWave(int monsterWaveNum, int needClearWave) {
    Wave wave;
    wave.cycle = std::clamp(needClearWave, 1, 5);
    // With ten needed waves the cycle is 5, so wave 11 becomes 6, wave 14 becomes 9 and wave 15
    // becomes 5, again a multiple of the cycle.
    wave.number = monsterWaveNum > needClearWave
                      ? needClearWave - wave.cycle + monsterWaveNum % wave.cycle
                      : monsterWaveNum;
    // With five needed waves, wave 10 comes out as 0 and has to become 5.
    if (wave.number <= 0)
        wave.number = wave.cycle;
    return wave;
}

std::array<int, 3> StageRules::GetCandidates(const Wave& wave) {
    // A repeated place is a heavier weight: {1, 1, 2} offers place 1 in two of three entries. A
    // cycle of one wave has remainder 0 throughout and so always offers place 4.
    switch (wave.number % wave.cycle) {
        case 0:
            return {4, 4, 4};
        case 2:
            return {1, 1, 2};
        case 3:
            return {1, 1, 3};
        case 4:
            return {0, 2, 3};
        default:
            return {0, 0, 0};
    }
}

int StageRules::GetSpawnCount(int monsterLevel, const Wave& wave) {
    // Level 3 gives one monster, level 4 three, and from level 10 on six; the table row of the
    // wave may lower that.
    int byLevel = monsterLevel <= 3 ? 1 : std::min(6, monsterLevel / 2 + 1);
    return std::min(byLevel, LevelCsvData::At(wave.number).monsterCount);
}

int StageRules::GetLivingCap(int spawnCount) { return std::min(100, 20 * spawnCount); }

bool StageRules::IsBossLimit(Rank rank, const Wave& wave, int spawned) {
    // In wave 10 of a five-wave cycle Lap() is 1, so a rare boss counts only once two have
    // spawned.
    return rank >= Rank::epic || (rank == Rank::rare && spawned >= wave.Lap() + 1);
}

std::string StageRules::GetWorldBossId(int battleNum) {
    constexpr std::array dragons{"DragonLight", "DragonFire", "DragonIce", "DragonPoison",
                                 "DragonDark"};
    // Runs rotate through the list: run 1 meets DragonFire, run 5 DragonLight.
    return dragons[size_t(battleNum) % dragons.size()];
}

int StageRules::GetNeedExp(int level) {
    constexpr std::array needExp{0,   10,  30,  50,  70,  90,  125,  175,  250,  325,
                                 425, 525, 625, 725, 850, 975, 1075, 1225, 1400, 1575};
    return needExp[size_t(std::clamp(level, 0, int(needExp.size()) - 1))];
}

StageRules::Progress StageRules::AddExp(Progress now, float exp, int maxLevel) {
    now.exp += exp;
    // Gaining 45 at level 1 with an empty bar spends 10 and 30 and ends at level 3 with 5 left.
    // The level may pass the maximum by one, which marks the overflow handled below.
    while (now.exp >= float(GetNeedExp(now.level)) && now.level <= maxLevel) {
        now.exp -= float(GetNeedExp(now.level));
        ++now.level;
    }
    // At the top the bar stays full.
    if (now.level > maxLevel)
        now = {maxLevel, float(GetNeedExp(maxLevel))};
    return now;
}

float StageRules::GetFeverRate(double teamPower, double referencePower) {
    // Guards the division; without a reference, any power at all counts as full pace.
    if (referencePower == 0)
        return teamPower > 0 ? 2 : 1;
    return float(std::clamp(teamPower / referencePower, 1.0, 2.0));
}

double StageRules::GetKillFactor(const ChapterCsvData& chapter, Rank rank) {
    bool isBoss = rank >= Rank::rare;
    if (!chapter.IsChapterDungeon())
        return isBoss ? 2.5 : 0.25;
    return rank == Rank::epic ? 1264 : isBoss ? 25 : 2.5;
}

int64_t StageRules::WithBonus(double amount, double bonusInPercent) {
    // Fractions are dropped: 1000 with a bonus of 50 percent gives 1500.
    return int64_t((1 + bonusInPercent * 0.01) * amount);
}

StageRules::Drop StageRules::GetKillDrop(const ChapterCsvData& chapter, Rank rank) {
    bool isBoss = rank >= Rank::rare;
    if (!chapter.IsChapterDungeon())
        return {isBoss ? 0.004 : 0.0004, 1};
    if (rank == Rank::epic)
        return {1, 4};
    return {isBoss ? 0.1 : 0.01, 1};
}

const StageRules::Dungeon* StageRules::FindDungeon(const std::string& uniqueId) {
    using enum QuestMission;
    // The table is static, so the returned pointers stay valid.
    static const Dungeon dungeons[] = {
        {"arcade", "arcadeNum", "arcadeTicket", clearArcade, 50, 1, "musicArcade"},
        {"vr", "vrNum", "vrTicket", clearVr, 50, 1, "musicVr"},
        {"labyrinth", "dungeonNum", "dungeonTicket", clearLabyrinth, 60, 1.23f, "musicDungeon"},
        {"defense", "defenseNum", "defenseTicket", clearDefense, 60, 1.23f, "musicDefense"},
        {"boss", "bossNum", "bossTicket", clearBoss, 75, 1.54f, "musicDefense"}};
    for (const Dungeon& dungeon : dungeons)
        if (uniqueId == dungeon.uniqueId)
            return &dungeon;
    return nullptr;
}

StageRules::DungeonPay StageRules::GetDungeonPay(const ChapterCsvData& chapter, int run,
                                                 int completeCount, double goldBonus,
                                                 double ingotBonus) {
    const Dungeon* dungeon = FindDungeon(chapter.uniqueId);
    int level = chapter.GetMonsterLevel(run);
    float pieceRate = dungeon ? dungeon->pieceRate : 1;
    double base = double(int64_t(LevelCsvData::At(level).monsterGold) * completeCount) *
                  (dungeon ? dungeon->goldRate : 1);
    double forRun = (chapter.IsChapterArcade() && run == 1 ? 12000.0 : 10000.0) * completeCount;
    // The rate is kept in single precision and would lose one ingot of ten thousand.
    constexpr double ingotRate = 0.24;
    DungeonPay pay;
    pay.gold = WithBonus(base + forRun, goldBonus);
    // The two parts are cut to whole ingots separately, before the bonus.
    pay.ingots =
        WithBonus(double(int64_t(forRun * ingotRate) + int64_t(base * ingotRate)), ingotBonus);
    // At level 11 and rate 1, one completion gives 200 pieces and 59 coins.
    pay.pieces = int(float(completeCount * (level * 10 + 90)) * pieceRate);
    pay.abilityCoins = int(float(completeCount * (level + 48)) * pieceRate);
    return pay;
}

const char* StageRules::GetMusic(const ChapterCsvData& chapter) {
    // A dungeon's own music wins over that of its place.
    if (const Dungeon* dungeon = FindDungeon(chapter.uniqueId))
        return dungeon->music;
    const std::string& place = chapter.prefab;
    if (place == "forest" || place == "forest2")
        return "musicChapter2";
    if (place == "docks" || place == "bridge")
        return "musicChapter3";
    if (place == "junkyard" || place == "junkyard2")
        return "musicChapter4";
    return "musicChapter1";
}
