// From the terms to the touch that logs in, and the intro after a first login.

#include "app/Initializer.h"
#include "app/IntroUI.h"
#include "app/TitleLoginMenu.h"
#include "core/Error.h"
#include "core/async/VnBehaviourExtension.h"
#include "engine/input/Input.h"
#include "engine/ui/Diorama.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "presentation/sound/AudioManager.h"
#include "services/Analytics.h"
#include "ui/account/Logout.h"
#include "ui/account/PopupRule.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"

// Terms that close while the tables still load are taken up again when those are there.
void Initializer::OnConfirmRule() {
    if (!loadResult || !IsActiveAndEnabled())
        return;
    // After the login it has asked for a new account's consent. It also closes with the game.
    if (isClickStart) {
        if (User::instance && User::instance->userInfo->gdprAgree == 1)
            OnIntro();
        return;
    }
    textLogin->text.clear();
    buttonStart->interactable = false;
    CheckLoginState();
}

void Initializer::CheckLoginState() {
    switch (_titleLoginState) {
        case LoginState::NotInitialzied:
            DelayCallIgnoreTimeScale(this, .02f, [this] { CheckLoginState(); });
            return;
        case LoginState::NotYet:
            return titleLoginMenu->ShowAni();
        case LoginState::SignedIn:
            return ShowGameStartButtons(true);
        case LoginState::SignedOut:
            throw Error("타이틀 화면에선 로그아웃 상태가 넘어올 수 없음.");
    }
}

// Only the first state counts; later ones come through the sign-in menu and the logout.
void Initializer::OnTitleLoginStateChanged(LoginState loginState) {
    FirebaseManager::instance->eventLoginStateChanged.RemoveAll(this);
    _titleLoginState = loginState;
}

void Initializer::ShowGameStartButtons(bool show) {
    buttonStart->interactable = show;
    textLogin->object->SetActive(show);
    textLogin->text = LC("시작하려면 화면을 터치하세요.");
    textLoginAnimator->enabled = show;

    const FirebaseManager& signIn = *FirebaseManager::instance;
    bool linked = show && signIn.curLoginState == LoginState::SignedIn;
    loginAccountTypeHolderButton->object->SetActive(linked);
    if (!linked)
        return;
    LoginAccountType type = signIn.GetLoginAccountType();
    loginAccountTypeImage->sprite = type == LoginAccountType::AppleId ? logoAppleId : logoGoogleId;
    loginAccountTypeText->text = FirebaseManager::AccountName(type) + " " + LC("연동됨");
}

void Initializer::OnClickStart() {
    if (std::exchange(isClickStart, true))
        return;
    buttonStart->interactable = false;
    darkPanelAnimator->enabled = false;
    textLoginAnimator->enabled = false;
    textLogin->color = Color::Rgb(0xFFFFFF);
    textLogin->text = LC("로그인 중입니다...");
    if (!withoutTitle)
        UiSound::Play(&AudioClips::gameStartSound);
    titleFigures->PlayTogether("cheer");
    User::instance->LoadGame();
}

void Initializer::ResetStart() {
    resetAfterFailure.Stop();
    isClickStart = false;
    titleFigures->PlayTogether("");
    canvasTitle->SetActive(true);
    ShowGameStartButtons(true);
}

void Initializer::OnClickLogoutButton() {
    if (isClickStart)
        return;
    Logout::LogoutGuestOrAccount(false, [this] {
        titleLoginMenu->object->SetActive(false);
        ShowGameStartButtons(false);
        OnTitleLoginStateChanged(LoginState::NotYet);
        OnConfirmRule();
    });
}

void Initializer::WakeCanvasUI() {
    CanvasGroup& group = *canvasUI->GetComponent<CanvasGroup>();
    group.alpha = 0;
    group.blocksRaycasts = false;
    canvasUI->SetActive(true);
    textLogin->object->SetActive(false);
}

void Initializer::OnLoadSuccess() { WakeCanvasUI(); }

void Initializer::OnRemovedAccountAtLogin() {
    WakeCanvasUI();
    titleFigures->PlayTogether("");
    canvasTitle->SetActive(true);
    popupAccountRestore->SetActive(true);
}

void Initializer::OnStartGameFailed() {
    constexpr float readingSeconds = 3;
    titleFigures->PlayTogether("");
    textLogin->text = LC("로그인에 실패하였습니다.\n잠시후 다시 시도해주세요.");
    resetAfterFailure = DelayCallIgnoreTimeScale(this, readingSeconds, [this] {
        if (!HttpNetworkManager::instance->isFinishedNetwork)
            ResetStart();
    });
}

void Initializer::OnIntro() {
    if (withoutTitle)
        return User::instance->StartGame();
    // Where somebody has logged out or removed an account, the next one has agreed to nothing yet.
    if (popupRule->AskForConsent())
        return;
    for (SceneObject* intro : objectIntros)
        intro->SetActive(true);
    titleFigures->enabled = false;  // the intro covers them
    Attribution::TrackEvent(Attribution::introToken);
    AudioManager::instance->PlayMusic(AudioManager::instance->musicChapter1, 0);
}

// The title and the story go on as a speech of the guide does.
void Initializer::OnFrame() {
    // A question that lies over them is not answered so.
    if ((!Input::KeyPressed(Key::Space) && !Input::KeyPressed(Key::Return)) ||
        BaseFrame::showCount > 0)
        return;
    auto waits = [](const Button& button) {
        return button.interactable && button.object->ActiveInHierarchy();
    };
    if (waits(*buttonIntro))
        OnClickIntro();
    else if (waits(*buttonStart))
        OnClickStart();
}

void Initializer::OnClickIntro() {
    AudioClips::PlayForUIType(SimpleUISoundType::Button1);
    IntroUI* intro = IntroUI::Instance;
    if (intro && intro->showingAni)
        return intro->EndAni();
    buttonIntro->interactable = false;
    if (intro)
        intro->FadeOut().OnComplete([] { User::instance->StartGame(); });
    else
        User::instance->StartGame();
}
