#include "app/InitializerForTest.h"

#include "battle/BattleView.h"
#include "battle/skills/Projectile.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/Effect.h"
#include "data/DataTables.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/ProgramLoad.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(InitializerForTest)

namespace {
const AtProgramLoad reset(100, [] {
    InitializerForTest::Instance = nullptr;
    GameConst::cheatUseTestChar = false;
});
constexpr size_t largestParty = 5;
}  // namespace

void InitializerForTest::WakeOnce(const std::vector<Ref<SceneObject>>& objects) {
    for (const auto& object : objects)
        object->SetActive(true);
    for (const auto& object : objects)
        object->SetActive(false);
}

void InitializerForTest::CollectParty() {
    for (SceneObject* child : std::vector(StageSystem::instance->levelItems->Children())) {
        auto* hero = child->ActiveSelf() ? child->GetComponent<AttributeContainer>() : nullptr;
        if (!hero || attrList.size() == largestParty)
            continue;
        attrList.push_back(hero);
        child->SetActive(false);
    }
}

void InitializerForTest::OnCreated() {
    BattleView::numbersOn = BattleView::fxOn = true;
    CollectParty();
    GameConst::cheatUseTestChar = true;
    Effect::StaticInit("Effects");
    Projectile::StaticInit("Projectiles");
    Instance = this;
    WakeOnce(preObjectsForInit);
    if (User::staticUserInfo) {
        User::instance->userInfo = User::staticUserInfo;
        reserveInit = true;
    }
}

void InitializerForTest::OnFirstRun() {
    if (reserveInit) {
        StageSystem::instance->StartChapter();
        WakeOnce(objectsForInit);
    } else {
        StartRoutine(Start());
    }
}

Routine InitializerForTest::Start() {
    co_await NextFrame();
    if (!DataTables::AreLoaded()) {
        LocalizeManager::Start("ko_KR");
        DataTables::LoadAll();
    }
    loadResult = true;
    StageSystem::instance->StartTestChapter("chapter1_1", attrList);
    WakeOnce(objectsForInit);
}
