/*
 * Loads a bare stage for a test, optionally logs a player in, and offers shortcuts through its
 * fights. SetUp loads the tables and seeds the generators first, because NewRecord looks its
 * heroes up in those tables. Open then builds the scene and starts the game with the record. The
 * shortcuts work on the stage's own lists, where team 0 is the party and team 1 the monsters.
 */
#include "grounds/StageGround.h"

#include "battle/skills/Projectile.h"
#include "battle/units/Effect.h"
#include "battle/units/Life.h"
#include "core/math/RandomMT.h"
#include "data/DataTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "player/AttributeContainer.h"

void StageGround::SetUp() {
    Loop::Restart();
    Preferences::DeleteAll();
    DataTables::LoadAll();
    Random::SeedAll(7);
    // A generator of its own, so it needs its own seed for runs to repeat.
    RandomMT::seed(7);
    errorsBefore = Log::ErrorCount();
}

void StageGround::TearDown() {
    EXPECT_EQ(Log::ErrorCount(), errorsBefore);
    Scenes::Clear();
    Loop::Restart();
}

std::shared_ptr<UserInfo> StageGround::NewRecord() {
    auto record = std::make_shared<UserInfo>();
    record->guideQuestIdx = 8;
    record->clearedChapterNum = 10200;
    record->currentChapterNum = 10300;
    for (const char* id : {"ArcherR", "WarriorR", "PriestR"}) {
        auto hero = std::make_shared<CharacterInfo>(*CharacterCsvData::dict.at(id), 1);
        // Taken before the push, so the three heroes are numbered 1, 2 and 3.
        hero->characterIdx = int64_t(record->myCharacters.size()) + 1;
        record->myCharacters.push_back(hero);
    }
    record->teamCharacters["chapter"] = {"WarriorR", "ArcherR", "PriestR", "", ""};
    return record;
}

// What the game's scene has of this room: nothing to see, nothing to press.
static void BuildStage(const std::string&, const std::function<void(SceneObject*)>& add) {
    for (const char* name : {"LevelItems", "Backgrounds"})
        add(new SceneObject(name));
    for (const char* part : {"stage/poses", "stage/managers"})
        add(SceneFile::Copy(*Templates::Get(part)));
}

void StageGround::Open(std::shared_ptr<UserInfo> record) {
    Scenes::SetBuilder(BuildStage);
    Scenes::Load("stage");
    Loop::Run(0.02);
    Scenes::SetBuilder(nullptr);
    Effect::StaticInit("Effects");
    Projectile::StaticInit("Projectiles");
    // Without a record the scene stands, but no game is started, as before a login.
    if (!record)
        return;
    User::instance->SetRecord(std::move(record));
    User::instance->StartGame();
    Loop::Run(0.1);
}

void StageGround::Go(const std::string& chapter, int run) {
    Stage().TeleportByUI(Chapter(chapter), run);
    Loop::Run(0.7);
}

void StageGround::KillMonsters(int leave) {
    // A copy, so that deaths may change the stage's list during the loop.
    auto monsters = Stage().battleCharacters[1];
    // The count is read anew for each monster: with five alive and `leave` at 2, killing stops
    // once deaths have brought it down to 2.
    for (const auto& monster : monsters)
        if (Stage().currentTeamMemberCount[1] > leave && !monster->life->IsDead())
            monster->life->SetLife(0);
}

void StageGround::KillParty() {
    auto party = Stage().battleCharacters[0];
    for (const auto& hero : party)
        hero->life->SetLife(0);
}

void StageGround::EndWaves() {
    int cleared = Stage().totals.stagesCleared;
    // No loop time passes between rounds, so this suits stages where the kills alone bring on the
    // next wave and the clear.
    while (Stage().totals.stagesCleared == cleared)
        KillMonsters();
}
