/*
 * Throws random mixes of starts, exits, sweeps, wins, defeats and restarts at a running game and
 * checks that it comes to rest in one consistent place. The acts are rows of a static table, so
 * the random test and the parameterised one draw on the same list. The random test runs a few acts
 * with hardly a pause, lets Settle lead the party back to the field and has ExpectOrder compare
 * stage, record and scene. The parameterised test interrupts a single act with a maintenance kick
 * or a logout.
 */
#include <cstdlib>
#include <span>

#include "app/battle/DungeonGround.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/units/Life.h"
#include "engine/base/Random.h"
#include "player/AttributeContainer.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/power/PowerSaving.h"

namespace {
// Whatever takes the party elsewhere or ends a run, in pairs and triples within a few frames.
// Twenty of them belong to the tests; BRANNIC_UPHEAVALS=3000 tries so many.
class Departures : public DungeonGround {
protected:
    // Lambdas without captures turn into plain pointers, which lets the table be constexpr.
    // Whatever an act needs of the fixture has to come through its argument.
    struct Act {
        const char* name;
        void (*run)(Departures&);
    };
    // As a finger does: what is closed or out of use doesn't answer.
    static void Touch(const Ref<Button>& button) {
        // The null test must stay first, since the others look into the button. A press on
        // something hidden is dropped without an error, so acts can come in any order.
        if (button && button->object->ActiveInHierarchy() && button->IsInteractable())
            button->Click();
    }
    static const ChapterCsvData& Field() {
        return *ChapterCsvData::chapterNumDict.at(Record().currentChapterNum);
    }

    static std::span<const Act> Acts() {
        // Static storage keeps the span valid after the return. The function is static too, as the
        // suite below needs the size before a fixture exists.
        static constexpr Act acts[] = {
            {"start", [](Departures& at) { at.Fight(BattleType::arcade, 3); }},
            {"start another", [](Departures& at) { at.Fight(BattleType::vr, 1); }},
            {"start in the field", [](Departures& at) { at.Fight(BattleType::chapter, 10300); }},
            {"ask to leave", [](Departures&) { Touch(Stage().buttonExit); }},
            {"leave",
             [](Departures&) {
                 // No frame runs between the two touches, so the second counts only if the popup
                 // is up at once.
                 Touch(Stage().buttonExit);
                 Touch(PopupConfirm::instance->buttonConfirm);
             }},
            {"sweep",
             [](Departures& at) {
                 if (at.Sweep().IsHidden() && !Stage().IsDungeonRun())
                     at.Sweep().SetType(BattleType::arcade);
                 Touch(at.Sweep().battleSweepItems[0]->buttonSweep);
             }},
            {"win",
             [](Departures&) {
                 if (Stage().stageState == StageState::Going && !Stage().teleporting) {
                     // The wave is set to the one the chapter needs before the kill, so that the
                     // kill ends the stage and not just a wave.
                     Stage().monsterWaveNum = Stage().currentChapterData->GetNeedClearWave();
                     Stage().KillAllMonsters();
                 }
             }},
            {"confirm the result", [](Departures& at) { Touch(at.Result().buttonConfirm); }},
            {"next stage", [](Departures&) { AutoSwitch::ToggleAutoNext(); }},
            {"repeat the dungeon", [](Departures&) { AutoSwitch::ToggleAutoNextDungeon(); }},
            {"defeat", [](Departures&) { Stage().KillAllOurCharacters(); }},
            {"lesson",
             [](Departures&) {
                 StageSystem::reservedId = Field().uniqueId;
                 Stage().RestartStage();
             }},
            {"save power", [](Departures&) { PowerSaving::Instance->StartPowerSaving(); }},
            {"wake up", [](Departures&) { PowerSaving::Instance->EndPowerSaving(); }}};
        return acts;
    }

    void Fight(BattleType type, int level) {
        // A popup that is already open gets no new battle info, so the press starts what it shows,
        // not what was asked for here.
        if (Start().IsHidden())
            Start().SetBattleInfo(type, level);
        Touch(Start().buttonStartNormal);
    }

    // Back to a quiet field, as a player would go.
    void Settle() {
        PowerSaving::Instance->EndPowerSaving();
        Run(13);  // a result waits for ten seconds
        // Toggle flips, so it may only be called on a switch that is on.
        for (const AutoSwitch* marches : {&AutoSwitch::next, &AutoSwitch::nextDungeon})
            if (marches->IsOn())
                marches->Toggle();
        // A party that is just going on to the next level can be led out when it has arrived.
        for (int tries = 0; tries < 3 && Stage().IsDungeonRun(); ++tries) {
            Touch(Stage().buttonExit);
            Touch(PopupConfirm::instance->buttonConfirm);
            Run(14);
        }
        BackButtonManager::instance->CloseAll();
        Run(3);
    }

    void ExpectOrder(const std::string& what) {
        EXPECT_FALSE(Stage().teleporting) << what;
        EXPECT_EQ(Stage().currentChapterData->uniqueId, Field().uniqueId) << what;
        // Stage, record and reserved id must name one place; a move that was only half done would
        // leave one of them behind.
        EXPECT_EQ(Stage().currentChapterData->uniqueId, StageSystem::reservedId) << what;
        EXPECT_EQ(Stage().battleCharacters[0].size(), 5u) << what;
        for (const auto& hero : Stage().battleCharacters[0])
            EXPECT_TRUE(hero && hero->object->ActiveInHierarchy()) << what;
        EXPECT_EQ(Scenes::Find("Backgrounds")->ChildCount(), 1) << what;
        EXPECT_GE(Record().arcadeTicket, 0) << what;
        EXPECT_GE(Record().vrTicket, 0) << what;
        double before = Stage().elapsedTime;
        Run(0.5);
        EXPECT_NE(Stage().elapsedTime, before) << what << ": the clock stands";
        EXPECT_EQ(Log::ErrorCount(), errorsBefore) << what << ": " << lastError;
        errorsBefore = Log::ErrorCount();
    }
};
}  // namespace

TEST_F(Departures, TwoOrThreeAtOnceEndInOnePlace) {
    const char* wanted = std::getenv("BRANNIC_UPHEAVALS");
    // The fixed seed repeats the same acts and pauses, so the first twenty rounds of a long run
    // are those of the short one.
    Random dice(11);
    Clock::SetFactor("test", 1);
    errorsBefore = Log::ErrorCount();
    for (int round = 0, rounds = wanted ? std::atoi(wanted) : 20; round < rounds; ++round) {
        // Range leaves out its upper end, as the index into Acts below needs, so this gives 1 to 3
        // tickets. So few can run out within a round, which puts the checks for negative counts to
        // use.
        Record().arcadeTicket = Record().vrTicket = dice.Range(1, 4);
        std::string what = std::to_string(round) + ":";
        if (dice.Range(0, 3) > 0) {  // most begin in a dungeon
            Stage().TeleportByUI(*ChapterCsvData::dict.at("arcade"), 1);
            Run(1.5);
            what += " in a dungeon,";
        }
        for (int act = 0, count = dice.Range(2, 4); act < count; ++act) {
            const Act& next = Acts()[size_t(dice.Range(0, int(Acts().size())))];
            int frames = dice.Range(0, 4);
            // A failure prints this trail, such as "3: in a dungeon, win +2 leave +0", with the
            // pauses in frames of 0.02 seconds.
            what += " " + std::string(next.name) + " +" + std::to_string(frames);
            next.run(*this);
            Run(frames * 0.02);
        }
        Settle();
        ExpectOrder(what);
        if (HasFailure())
            return;
    }
}

// Whatever has begun, the game ends where the server or the player wants it to.
class DeparturesCut : public Departures, public testing::WithParamInterface<int> {
public:
    using Departures::Acts;
};
INSTANTIATE_TEST_SUITE_P(Acts, DeparturesCut, testing::Range(0, int(DeparturesCut::Acts().size())));

TEST_P(DeparturesCut, AMaintenanceAndALogoutComeThroughAnyOfThem) {
    Clock::SetFactor("test", 1);
    Stage().TeleportByUI(*ChapterCsvData::dict.at("arcade"), 1);
    Run(1.5);
    Acts()[size_t(GetParam())].run(*this);
    // The remainder is taken first: act 6, the win, waits 6 % 4 = 2 frames or 0.04 seconds and,
    // being even, meets the maintenance. Moving a row in the table can change both its pause and
    // its ending.
    Run(GetParam() % 4 * 0.02);
    if (GetParam() % 2 == 0) {
        Network().OnKickForMaintenance();
        Run(3);
        EXPECT_NE(Notice(), "");
        EXPECT_TRUE(IsFrozen());
    } else {
        User::ForceGotoTitle();
        for (int frames = 0; frames < 50 && !IsLeavingForTitle(); ++frames)
            Run(0.02);
        EXPECT_TRUE(IsLeavingForTitle());
    }
}
