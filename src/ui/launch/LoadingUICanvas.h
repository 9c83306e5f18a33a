#pragma once

#include <memory>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/launch/LoadingProgress.h"

// Covers the way from one scene to another, and outlives both. The game stands still behind it.
class LoadingUICanvas : public Component {
    COMPONENT(LoadingUICanvas, Component, loadingText, messageTipText, loadingImage)
    REQUIRED(loadingText, loadingImage)

    static inline Ref<LoadingUICanvas> Instance;
    static inline bool isLoading = false;

    Ref<Label> loadingText, messageTipText;
    Ref<Image> loadingImage;

    void StartLoadingUI(const std::string& sceneName);

    void OnCreated() override;
    void OnFrame() override;

    // --- no caller in the game yet
    void EndLoadingUI() { isLoading = false; }

private:
    Routine Leave();

    Ref<CanvasGroup> canvasGroup;
    LoadingProgress progress;
    std::shared_ptr<SceneLoad> sceneLoadOp;
    bool isLoaded = false;
};
