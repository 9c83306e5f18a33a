/*
 * Covers the change to another scene with a loading screen that is kept across scenes.
 * StartLoadingUI pauses the clock, hides the game and starts a background load that may not
 * activate yet. OnFrame advances the smoothed progress and, once it is full, starts Leave, which
 * activates the scene, resumes the clock and fades the screen out. Spinner, progress, wait and
 * fade run on real time because the game's clock is paused.
 */
#include "ui/launch/LoadingUICanvas.h"

#include "core/log/Vn.h"
#include "core/present/TweenShortcuts.h"
#include "engine/loop/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(LoadingUICanvas)

namespace {
constexpr const char* pauseReason = "loading a scene";

void HideGame() {
    if (vn::mainCamera)
        vn::mainCamera->enabled = false;
    if (SceneObject* numbers = Scenes::Find("TextMeshCamera"))
        numbers->SetActive(false);
    if (vn::mainCanvas)
        vn::mainCanvas->enabled = false;
    if (VfxUtil::Instance && VfxUtil::Instance->emptyCamera)
        VfxUtil::Instance->emptyCamera->object->SetActive(true);
}
}  // namespace

void LoadingUICanvas::OnCreated() {
    // A further copy removes itself, so Instance stays with the first.
    if (Instance)
        return object->Destroy();
    Instance = this;
    canvasGroup = GetComponent<CanvasGroup>();
    Scenes::Keep(*object);
    object->SetActive(false);
}

void LoadingUICanvas::StartLoadingUI(const std::string& sceneName) {
    isLoaded = false;
    isLoading = true;
    progress = {};
    Clock::Pause(pauseReason);
    HideGame();
    object->SetActive(true);
    canvasGroup->alpha = 1;
    loadingText->text = LC("LOADING");
    sceneLoadOp = Scenes::LoadInBackground(sceneName);
    // The scene waits until Leave sets this. ScenePercent counts a waiting load as whole: .9 / .9
    // gives 1.
    sceneLoadOp->activate = false;
}

void LoadingUICanvas::OnFrame() {
    if (isLoaded || !sceneLoadOp)
        return;
    // At half the way a second, even an instant load keeps the screen up for about two seconds.
    progress.Follow(LoadingProgress::ScenePercent(sceneLoadOp.get()));
    SceneObject& spinner = *loadingImage->object;
    spinner.SetLocalRotation(spinner.LocalRotation() *
                             Quat::FromEuler({0, 0, -360 * Clock::RealDelta()}));
    if (!progress.IsComplete())
        return;
    // Makes the next OnFrame return early, so Leave starts once per load.
    isLoaded = true;
    loadingText->text = LC("LOADING") + "\n" + LC("COMPLETE");
    StartRoutine(Leave());
}

Routine LoadingUICanvas::Leave() {
    co_await Seconds(.1, ClockKind::real);
    sceneLoadOp->activate = true;
    Clock::Resume(pauseReason);
    TweenVnExtension::DOFade(canvasGroup.Get(), 0, .3f, ClockKind::real)
        .SetTarget(this)
        .OnComplete([this] { object->SetActive(false); });
}
