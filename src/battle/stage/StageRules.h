#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "data/tables/CharacterCsvData.h"
#include "data/tables/ChapterCsvData.h"

// What the stage decides by numbers alone: which monsters a wave brings and how many, what a kill
// is worth, how the stage level grows.
class StageRules {
public:
    // --- waves. The last five (or fewer) of the needed ones are a cycle that is played on after
    // them; it ends with the boss.
    struct Wave {
        int number = 1;  // within the needed ones
        int cycle = 5;   // waves in a cycle
        int Lap() const { return (number - 1) / cycle; }
        bool operator==(const Wave&) const = default;
    };
    static Wave GetWave(int monsterWaveNum, int needClearWave);
    // Places in the chapter's list of monsters, of which each new one draws.
    static std::array<int, 3> GetCandidates(const Wave& wave);
    // Monsters from one spawn point.
    static int GetSpawnCount(int monsterLevel, const Wave& wave);
    static int GetLivingCap(int spawnCount);
    // A boss may end the wave: a world boss at once, others when each lap has brought one more.
    static bool IsBossLimit(Rank rank, const Wave& wave, int spawned);
    static std::string GetWorldBossId(int battleNum);

    // --- stage level
    struct Progress {
        int level = 1;
        float exp = 0;
        bool operator==(const Progress&) const = default;
    };
    static int GetNeedExp(int level);
    static Progress AddExp(Progress now, float exp, int maxLevel);

    // How far a team outgrows its chapter, from 1 to 2: its pace.
    static float GetFeverRate(double teamPower, double referencePower);

    // --- rewards
    // How many times a monster's gold its kill is worth; below 1 it is a chance.
    static double GetKillFactor(const ChapterCsvData& chapter, Rank rank);
    static int64_t WithBonus(double amount, double bonusInPercent);
    struct Drop {
        double chance = 0;  // for each kill
        int pieces = 1;     // for each success
    };
    static Drop GetKillDrop(const ChapterCsvData& chapter, Rank rank);

    // --- content modes
    struct Dungeon {
        const char* uniqueId;
        const char* best;    // field of the player's record: highest run cleared
        const char* ticket;  // likewise
        QuestMission mission;
        int goldRate;
        float pieceRate;  // also of ability coins
        const char* music;
    };
    // Null for modes that keep no record.
    static const Dungeon* FindDungeon(const std::string& uniqueId);

    struct DungeonPay {
        int64_t gold = 0, ingots = 0;
        int pieces = 0, abilityCoins = 0;
        bool operator==(const DungeonPay&) const = default;
    };
    // For completing a run of this monster level so many times, without what the kills pay.
    static DungeonPay GetDungeonPay(const ChapterCsvData& chapter, int run, int completeCount,
                                    double goldBonus, double ingotBonus);

    static const char* GetMusic(const ChapterCsvData& chapter);
};
