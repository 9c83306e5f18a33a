/*
 * Brings the tables and the game scene into memory and shows how far that has come. With complete
 * tables and no reload asked for, only the scene is loaded; otherwise the first batch of tables
 * comes before the scene starts loading, and the second batch follows. OnFrame polls both and lets
 * the scene take over once bar and tables are complete.
 */
#include "app/LoadingSceneComponent.h"

#include "app/ServerStart.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/present/VnEngineUtil.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"
#include "player/User.h"
#include "services/Analytics.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(LoadingSceneComponent)

void LoadingSceneComponent::OnFirstRun() {
    if (TableLoading::IsComplete() && !LocalizeManager::reloadCSV) {
        loadType = LoadType::SceneOnly;
        LoadSceneAsync("GameScene");
    } else {
        LocalizeManager::reloadCSV = LocalizeManager::disableChangeEvent = false;
        User::staticUserInfo = nullptr;  // it points at the rows that go now
        StartRoutine(LoadCsvAndSceneAsync("GameScene"));
    }
    DelayCallIgnoreTimeScale(this, .2f, VnEngineUtil::DeleteRedundantEventSystems);
    Attribution::TrackEvent(Attribution::loadingSceneToken);
}

// The name is taken by value because the routine still needs it after its first wait, when the
// caller's temporary string is gone.
Routine LoadingSceneComponent::LoadCsvAndSceneAsync(std::string sceneName) {
    co_await tables.LoadFirstBatch();
    LoadSceneAsync(sceneName);
    co_await tables.LoadSecondBatch();
}

void LoadingSceneComponent::LoadSceneAsync(const std::string& sceneName) {
    sceneLoadOp = Scenes::LoadInBackground(sceneName);
    // Holds the loaded scene back until OnFrame has seen the bar fill up.
    sceneLoadOp->activate = false;
}

void LoadingSceneComponent::OnFrame() {
    if (isLoaded)
        return;
    float scenePercent = LoadingProgress::ScenePercent(sceneLoadOp.get());
    // The weights add up to 1: with the first batch done and the second batch and the scene half
    // done, the target is .3 + .15 + .2 = .65.
    progress.Follow(loadType == LoadType::SceneOnly
                        ? scenePercent
                        : .3f * tables.task1Percent + .3f * tables.task2Percent +
                              .4f * scenePercent);
    textProgress->text =
        Format("LOADING...({0}%)", int(RoundToEven(progress.totalPercentSmooth * 100)));
    imageProgress->fillAmount = progress.totalPercentSmooth;
    ShowWhetherServerIsAway();
    if (!progress.IsComplete() || !TableLoading::IsComplete())
        return;
    // Ends the polling, so the scene is activated once.
    isLoaded = true;
    textProgress->text = "LOADING COMPLETE";
    imageProgress->fillAmount = 1;
    imageProgress->color = Color::Rgb(0x404040);
    sceneLoadOp->activate = true;
}

void LoadingSceneComponent::ShowWhetherServerIsAway() {
    const std::string& server = ServerStart::Awaited();
    bool isAway = progress.IsComplete() && !server.empty();
    if (isAway)
        textServer->text = LC("연결되면 게임이 이어집니다.") + "  " + server;
    loading->SetActive(!isAway);
    waiting->SetActive(isAway);
}
