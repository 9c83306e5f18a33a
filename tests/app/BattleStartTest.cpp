/*
 * Runs whole battles and checks what came of them. The first test starts the game by its command
 * line and compares the reports it writes; the others load the BattleTest scene into this process
 * and run the loop for some seconds. Loop, Scenes, Preferences and User are shared by the whole
 * process, so these tests restart the loop at both ends and take back what they have set.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "app/Game.h"
#include "app/InitializerForTest.h"
#include "battle/BattleView.h"
#include "battle/stage/StageSystem.h"
#include "core/io/Json.h"
#include "data/DataTables.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

using testing::IsEmpty;

namespace {
Json Play(const std::string& seed) {
    // The process id keeps test processes that run side by side from writing to the same file.
    auto file = std::filesystem::temp_directory_path() /
                ("brannic-report-" + std::to_string(getpid()) + ".json");
    EXPECT_EQ(Game::Main({"--headless", "--scene", "battle", "--seed", seed, "--seconds", "300",
                          "--speed", "max", "--report", file.string()}),
              0);
    // A report that was not written reads as an empty object, so the checks on its fields fail
    // instead of the parsing.
    Json report = Json::Parse(ReadWholeFile(file).value_or("{}"));
    std::filesystem::remove(file);
    return report;
}

std::set<std::string> Differences(const Json& a, const Json& b) {
    std::set<std::string> names;
    // Goes by the fields of a; one that only b has is not reported.
    for (const Json::Field& field : a.GetFields())
        if (!(field.value == b[field.name]))
            names.insert(field.name);
    return names;
}
}  // namespace

TEST(BattleStart, OneSeedGivesOneFight) {
    Json report = Play("7"), again = Play("7"), other = Play("8");
    auto differences = Differences(report, again);
    // Time and memory depend on the machine and its load, not on the seed.
    differences.erase("stepMicros");
    differences.erase("memoryMB");
    EXPECT_THAT(differences, IsEmpty());
    // Without this, a fight that took no notice of its seed would pass as well.
    EXPECT_TRUE(Differences(report, other).contains("gold"));
    EXPECT_EQ(report["errors"].AsInt(), 0);
    EXPECT_GT(report["stagesCleared"].AsInt(), 2);
    for (const char* name : {"seconds", "steps", "waves", "heroDeaths", "stageLevel", "gold",
                             "objectsStart", "objectsEnd"})
        EXPECT_TRUE(report.Has(name)) << name;
}

TEST(TestStart, FiveOfTheHeroesInTheSceneFightWithoutARecord) {
    Loop::Restart();
    Ref<SceneObject> sixth;
    // Puts one more hero under "LevelItems" before that root joins the scene, so that there is one
    // too many for the five places.
    Scenes::SetBuilder([&](const std::string& name, const std::function<void(SceneObject*)>& add) {
        for (SceneObject* root : SceneFile::Load(name)) {
            if (root->name == "LevelItems") {
                SceneObject* copy = SceneFile::Copy(*Templates::Get("units/heroes/RogueR"));
                SceneFile::Add(copy, root);
                sixth = copy;
            }
            add(root);
        }
    });
    Scenes::Load("BattleTest");
    Loop::Run(30);
    // The builder refers to this test's own variables and must not outlive them.
    Scenes::SetBuilder(nullptr);
    StageSystem& stage = *StageSystem::instance;
    EXPECT_EQ(stage.battleCharacters[0].size(), 5u);
    EXPECT_EQ(stage.battleCharacters[0][0]->Level(), 3);
    // The hero left over stays in the scene and merely does not fight.
    EXPECT_TRUE(sixth->ActiveInHierarchy());
    EXPECT_GT(stage.totals.waves, 2);
    EXPECT_EQ(stage.monsterWaveNum, 1);
    EXPECT_EQ(User::instance->userInfo->gold, 0);
    Loop::Restart();
}

TEST(TestStart, StartsAfterAnEarlierLoginAndShowsEverything) {
    Loop::Restart();
    DataTables::LoadAll();
    // Both are stored as off, so finding them on at the end shows that this scene does not go by
    // the stored settings.
    Preferences::SetInt("__fx__", 0);
    Preferences::SetInt("__damageText__", 0);
    User::staticUserInfo = std::make_shared<UserInfo>();
    // The count may already hold errors of earlier tests, so only its growth matters.
    int errors = Log::ErrorCount();
    Scenes::Load("BattleTest");
    Loop::Run(10);
    EXPECT_EQ(Log::ErrorCount(), errors);
    EXPECT_GT(StageSystem::instance->totals.kills, 0);
    EXPECT_TRUE(BattleView::fxOn && BattleView::numbersOn);
    // The zeros stored above would otherwise reach the tests that follow.
    Preferences::DeleteAll();
    Loop::Restart();
}
