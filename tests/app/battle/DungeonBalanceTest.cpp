/*
 * Plays five dungeons on auto at five levels each, with a team at the recommended power and again
 * at the entry power, and asks for at least three wins in the first case and at most one in the
 * second. GrowTeam fits the team to the power, Wins starts the fight and waits for the result
 * event, and the test adds up the wins.
 */
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/base/Random.h"
#include "engine/res/Preferences.h"
#include "grounds/GameGround.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"

namespace {
class DungeonBalance : public GameGround, public testing::WithParamInterface<const char*> {
protected:
    // The usual five without equipment, as strong as they can be without passing `power`. Where
    // even their first level is too much, some stay at home.
    static void GrowTeam(const std::string& mode, double power) {
        UserInfo::Team& team = Player().userInfo->GetTeamCharacters(mode);
        team = {"WarriorR", "ArcherR", "PriestR", "MageR", "HammerR"};
        auto setLevel = [&](size_t place, int level) {
            AttributeContainer& hero = *Player().GetAttrByUniqueId(team[place]);
            hero.characterInfo->level = level;
            hero.characterInfo->grade = std::min(1 + level / 15, 9);
            hero.RecalcStatWithUpgradeEvent();
        };
        // The team keeps its length and places are only blanked from the back, so the number of
        // heroes still in it is counted here. One hero stays even if that one alone is too strong.
        size_t size = team.size();
        for (size_t place = 0; place < size; ++place)
            setLevel(place, 1);
        while (size > 1 && Player().GetTeamPower(mode) > power)
            team[--size].clear();
        for (size_t step = 0;; ++step) {
            // Levels go up in turn: with five heroes, step 7 raises place 2 to level 3, and if
            // that passes the limit the hero goes back to level 2. The loop ends only through such
            // a raise, so power has to grow with level.
            setLevel(step % size, 2 + int(step / size));
            if (Player().GetTeamPower(mode) > power)
                return setLevel(step % size, 1 + int(step / size));
        }
    }

    // On full automatic.
    static bool Wins(const ChapterCsvData& dungeon, int level, double power) {
        // Skills follow the stars only when a battle starts, and count for the power too.
        for (int round = 0; round < 2; ++round) {
            GrowTeam(dungeon.uniqueId, power);
            // Seeded right before each start, so both fights at a level begin from the same seed.
            Random::SeedAll(uint64_t(level));
            Stage().TeleportByUI(dungeon, level);
            Run(1);
        }
        std::optional<bool> won;
        // The handler writes to a local variable, so it has to be removed before this function
        // returns.
        Player().eventBattleResult.Add(
            &Stage(), [&](auto&, auto&, int result, int, int) { won = result > 0; });
        for (int second = 0; second < 600 && !won; ++second)
            Run(1);
        Player().eventBattleResult.Clear();
        EXPECT_TRUE(won.has_value()) << "level " << level << " takes more than ten minutes";
        // A fight without a result fails the test and also counts as lost.
        return won.value_or(false);
    }
};
INSTANTIATE_TEST_SUITE_P(Modes, DungeonBalance,
                         testing::Values("arcade", "vr", "labyrinth", "defense", "boss"),
                         [](const auto& mode) { return mode.param; });
}  // namespace

TEST_P(DungeonBalance, IsUsuallyWonAtTheRecommendedPowerAndLostAtTheEntryPower) {
    Open("dungeons");
    Player().eventBattleResult.Clear();
    Preferences::SetInt(AutoSwitch::battle.key, 1);
    const ChapterCsvData& dungeon = *ChapterCsvData::dict.at(GetParam());
    int recommendedWins = 0, entryWins = 0;
    // These bring each of the five dragons, and each kind of invaders.
    for (int level : {1, 3, 7, 14, 20}) {
        PowerLimits limits = PowerLimits::Of(dungeon, level);
        recommendedWins += Wins(dungeon, level, limits.recommended);
        entryWins += Wins(dungeon, level, limits.entry);
    }
    EXPECT_GE(recommendedWins, 3);
    EXPECT_LE(entryWins, 1);
}
