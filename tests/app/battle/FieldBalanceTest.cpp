/*
 * Plays ten field stages on auto with a party grown to each stage's recommended power, for each of
 * three heroes in front, and asks for at least five wins. Wins starts a stage and runs the game
 * second by second until one of two stage events, hooked up by the test, has filled the shared
 * result.
 */
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/base/Random.h"
#include "engine/res/Preferences.h"
#include "grounds/GameGround.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

namespace {
class FieldBalance : public GameGround, public testing::WithParamInterface<const char*> {
protected:
    // A party behind that hero, without equipment, as strong as it can be without passing `power`.
    static void GrowTeam(const char* front, double power) {
        UserInfo::Team& team = Player().userInfo->GetTeamCharacters("chapter");
        team = {front, "ArcherR", "PriestR", "MageR", "FencerR"};
        auto setLevel = [&](size_t place, int level) {
            AttributeContainer& hero = *Player().GetAttrByUniqueId(team[place]);
            hero.characterInfo->level = level;
            hero.characterInfo->grade = std::min(1 + level / 15, 9);
            hero.RecalcStatWithUpgradeEvent();
        };
        for (size_t place = 0; place < team.size(); ++place)
            setLevel(place, 1);
        // Step 12 raises place 12 % 5 = 2 to level 2 + 12 / 5 = 4; if that is too strong, the hero
        // returns to level 3 and the party is done. If five heroes at level 1 are already too
        // strong, the first raise is taken back and they stay at level 1.
        for (size_t step = 0;; ++step) {
            setLevel(step % team.size(), 2 + int(step / team.size()));
            if (Player().GetTeamPower("chapter") > power)
                return setLevel(step % team.size(), 1 + int(step / team.size()));
        }
    }
    bool Wins(const char* front, const ChapterCsvData& place) {
        // Skills follow the stars only when a battle starts, and count for the power too.
        for (int round = 0; round < 2; ++round) {
            GrowTeam(front, place.recommendPower);
            Random::SeedAll(uint64_t(place.num));
            Stage().TeleportByUI(place, 1);
            Run(1);
        }
        // The handlers stay hooked up for the whole test, so an outcome from the last stage or
        // from the two starts above must be dropped before the wait.
        won.reset();
        for (int second = 0; second < 600 && !won; ++second)
            Run(1);
        // No outcome within 600 seconds counts as a loss and is not reported separately.
        return won.value_or(false);
    }

    std::optional<bool> won;
};
INSTANTIATE_TEST_SUITE_P(Tanks, FieldBalance, testing::Values("WarriorR", "GuardR", "ShieldR"),
                         [](const auto& front) { return front.param; });
}  // namespace

TEST_P(FieldBalance, AStageIsWonAtItsRecommendedPowerWhoeverStandsInFront) {
    Open("dungeons");
    // GrowTeam looks up each hero's attributes and uses them unchecked, so those the save may lack
    // are picked first.
    for (const char* id : {"GuardR", "ShieldR", "FencerR"})
        if (!Player().GetAttrByUniqueId(id))
            Player().PickCharacter(*CharacterCsvData::dict.at(id), 1);
    Preferences::SetInt(AutoSwitch::battle.key, 1);
    Stage().eventClearStage.Add(&Stage(), [this](auto&) { won = true; });
    Stage().eventPreDefeat.Add(&Stage(), [this] { won = false; });
    int wins = 0;
    for (int chapterNum : {20800, 21800, 31000, 32000, 41000, 43000, 51000, 53000, 61000, 63000})
        wins += Wins(GetParam(), *ChapterCsvData::chapterNumDict.at(chapterNum));
    EXPECT_GE(wins, 5);
}
