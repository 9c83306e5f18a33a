/*
 * Sets up a battle from what stands in the scene and starts it without the title. OnCreated
 * gathers the heroes and prepares effects and projectiles; whether User::staticUserInfo is there
 * then decides the way on. With it, OnFirstRun starts the chapter at once; without it, AwaitTables
 * sees to the tables first and __Start follows. Both ways hand attrList to StartTestChapter and
 * wake objectsForInit only after that.
 */
#include "app/InitializerForTest.h"

#include "app/Initializer.h"
#include "battle/skills/Projectile.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/Effect.h"
#include "core/log/Vn.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/ProgramLoad.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(InitializerForTest)

namespace {
const AtProgramLoad reset(100, [] { GameConst::cheatUseTestChar = false; });
constexpr size_t largestParty = 5;
constexpr const char* firstChapter = "chapter1_1";
}  // namespace

// Two passes, so that the objects are awake together before the first one sleeps again; in a
// single loop the second would wake when the first is already asleep.
void InitializerForTest::WakeOnce(const std::vector<Ref<SceneObject>>& objects) {
    for (const auto& object : objects)
        object->SetActive(true);
    for (const auto& object : objects)
        object->SetActive(false);
}

void InitializerForTest::CollectParty() {
    // The loop walks a copy of the child list, which stays valid whatever SetActive does to the
    // original. Of seven active heroes the first five join and are put to sleep; the other two
    // stay awake.
    for (SceneObject* child : std::vector(StageSystem::instance->levelItems->Children())) {
        auto* hero = child->ActiveSelf() ? child->GetComponent<AttributeContainer>() : nullptr;
        if (!hero || attrList.size() == largestParty)
            continue;
        attrList.push_back(hero);
        child->SetActive(false);
    }
}

void InitializerForTest::OnCreated() {
    ViewSettings::showsEverything = true;
    ViewSettings::Refresh();
    CollectParty();
    GameConst::cheatUseTestChar = true;
    vn::init(mainCanvas, mainCamera);
    Effect::StaticInit("Effects");
    Projectile::StaticInit("Projectiles");
    Instance = this;
    PreObjectsForInit();
    if (User::staticUserInfo) {
        User::instance->userInfo = User::staticUserInfo;
        // OnFirstRun reads this to skip the tables; the return also leaves out the screen
        // preparation below.
        reserveInit = true;
        return;
    }
    Initializer::PrepareScreen(fps, developerUserId, true);
    TextReward::LoadResources();
}

void InitializerForTest::OnFirstRun() {
    if (reserveInit) {
        // The scene's party fights where the player last stood.
        const std::string& last = StageSystem::reservedId;
        StageSystem::instance->StartTestChapter(last.empty() ? firstChapter : last, attrList);
        ObjectsForInitAfterStart();
    } else {
        StartRoutine(AwaitTables());
    }
}

void InitializerForTest::OnDestroyed() { ViewSettings::showsEverything = false; }

// A fight needs only six of them.
Routine InitializerForTest::AwaitTables() {
    co_await NextFrame();
    // An empty hero table stands for none of the six being loaded. Otherwise the tables stay as
    // they are, in the language they have.
    if (CharacterCsvData::dict.empty()) {
        LocalizeManager::Start("ko_KR");
        for (auto load :
             {LevelCsvData::Load, CharacterCsvData::Load, SummonRateCsvData::Load,
              EquipmentCsvData::Load, CharacterCsvData::LoadMonsters, ChapterCsvData::Load})
            load();
        TableLoading::loadTask1Completed = TableLoading::loadTask2Completed = true;
    }
    loadResult = true;
    __Start();
}

void InitializerForTest::__Start() {
    Initializer::ApplyDeviceSettings();
    StageSystem::instance->StartTestChapter(firstChapter, attrList);
    ObjectsForInitAfterStart();
}
