#pragma once

#include <vector>

#include "app/TableLoading.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "net/FirebaseManager.h"

class Camera;
class Diorama;
class PopupRule;
class TitleLoginMenu;

// Prepares the game scene and runs its title: terms, sign-in, the touch that logs in, and the intro
// for a new player. When the game starts it hands the screen over and removes itself.
class Initializer : public Component {
    COMPONENT(Initializer, Component, mainCanvas, mainCamera, use_ObjectsForInitAsync, asyncFrame,
              canvasUI, canvasInGame, canvasTitle, popupRule, popupAccountRestore, fps,
              developerUserId, buttonStart, buttonIntro, textLogin, textLoginAnimator, textVersion,
              darkPanelAnimator, darkPanel, preObjectsForInit, objectsForInitImportant,
              objectsForInit, objectAwakes, objectIntros, titleLoginMenu, titleFigures, whitePanel,
              loginAccountTypeHolderButton, loginAccountTypeImage, loginAccountTypeText,
              logoGoogleId, logoAppleId)
    REQUIRED(mainCanvas, mainCamera, canvasUI, canvasInGame, canvasTitle, popupRule,
             popupAccountRestore, fps, buttonStart, buttonIntro, textLogin, textLoginAnimator,
             textVersion, darkPanelAnimator, darkPanel, titleLoginMenu, titleFigures, whitePanel,
             loginAccountTypeHolderButton, loginAccountTypeImage, loginAccountTypeText)
    using Objects = std::vector<Ref<SceneObject>>;

    static inline Ref<Initializer> Instance;
    // For developers: the next game scene logs in at once, without title, terms and intro.
    static inline bool skipsTitle = false;

    Ref<Canvas> mainCanvas;
    Ref<Camera> mainCamera;
    bool use_ObjectsForInitAsync =
        false;  // wakes one of `objectsForInit` every `asyncFrame` frames
    int asyncFrame = 1;
    Ref<SceneObject> canvasUI, canvasInGame, canvasTitle;
    Ref<PopupRule> popupRule;
    Ref<SceneObject> popupAccountRestore;
    Ref<SceneObject> fps;  // the frame counter, shown to the developer's account only
    std::string developerUserId;
    Ref<Button> buttonStart, buttonIntro;
    Ref<Label> textLogin, textVersion;
    Ref<Animator> textLoginAnimator, darkPanelAnimator;
    Ref<Image> darkPanel, whitePanel;
    // Woken for a moment: at once, and when the game starts. The last two stay awake.
    Objects preObjectsForInit, objectsForInitImportant, objectsForInit, objectAwakes, objectIntros;
    Ref<TitleLoginMenu> titleLoginMenu;
    Ref<Diorama> titleFigures;
    Ref<Button> loginAccountTypeHolderButton;
    Ref<Image> loginAccountTypeImage;
    Ref<Label> loginAccountTypeText;
    const Sprite *logoGoogleId = nullptr, *logoAppleId = nullptr;
    bool isClickStart = false;
    bool loadResult = false;  // the tables are there

    // What the developers' battle does too.
    static void PrepareScreen(SceneObject* fps, const std::string& developerUserId,
                              bool verticalSync);
    static void ApplyDeviceSettings();

    // The title, in InitializerTitle.cpp.
    void ShowGameStartButtons(bool show);
    void ResetStart();

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;

    // --- no caller in the game yet
    static SceneObject* GetCanvasInGame() { return _canvasInGame; }
    static std::string DecryptStr(const std::string& text);
    void FadeOutDarkPanel() { darkPanelAnimator->SetBool("FadeOut", true); }

private:
    void PrepareTitle();
    Routine AwaitTables();
    void __Start();
    void OnStartGame();
    Routine HandOver();

    void OnConfirmRule();
    void CheckLoginState();
    void OnTitleLoginStateChanged(LoginState loginState);
    void OnClickStart();
    void OnClickLogoutButton();
    void OnLoadSuccess();
    void OnRemovedAccountAtLogin();
    void OnStartGameFailed();
    void OnIntro();
    void OnClickIntro();
    void WakeCanvasUI();

    static inline Ref<SceneObject> _canvasInGame;
    bool withoutTitle = false;
    RoutineHandle resetAfterFailure;
    TableLoading tables;
    LoginState _titleLoginState = LoginState::NotInitialzied;
};
