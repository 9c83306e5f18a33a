#pragma once

#include <memory>

#include "app/TableLoading.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/launch/LoadingProgress.h"

// The first scene, and the way back to the title: loads the tables, unless they are there in the
// right language, and the game scene, which takes over when the bar is full.
class LoadingSceneComponent : public Component {
    COMPONENT(LoadingSceneComponent, Component, textProgress, imageProgress, imageBackground,
              loading, waiting, textServer)
    REQUIRED(textProgress, imageProgress, imageBackground, loading, waiting, textServer)
    enum class LoadType { CsvAndScene, SceneOnly };

    Ref<Label> textProgress;
    Ref<Image> imageProgress;
    Ref<Graphic> imageBackground;
    Ref<SceneObject> loading, waiting;  // the bar, and what stands there while the server is away
    Ref<Label> textServer;

    void OnCreated() override { imageBackground->enabled = true; }
    void OnFirstRun() override;
    void OnFrame() override;

private:
    Routine LoadCsvAndSceneAsync(std::string sceneName);
    void ShowWhetherServerIsAway();
    void LoadSceneAsync(const std::string& sceneName);

    LoadType loadType = LoadType::CsvAndScene;
    TableLoading tables;
    std::shared_ptr<SceneLoad> sceneLoadOp;
    LoadingProgress progress;
    bool isLoaded = false;
};
