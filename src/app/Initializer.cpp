/*
 * Brings up the game scene, from the title to the running game. OnCreated prepares screen, title
 * and listeners, then AwaitTables loads the tables over the following frames and calls __Start.
 * This begins the login at once when the title is skipped, or else goes on with the rule popup.
 * When the User reports that the game starts, OnStartGame wakes the game's objects and HandOver
 * clears the title away and destroys this object.
 */
#include "app/Initializer.h"

#include "app/InitializerForTest.h"
#include "app/TitleLoginMenu.h"
#include "battle/skills/Projectile.h"
#include "battle/units/Effect.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/async/VnDispatcher.h"
#include "core/collections/EnumerableExtension.h"
#include "core/log/Trace.h"
#include "core/log/Vn.h"
#include "core/objects/DeviceServices.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/VnEngineUtil.h"
#include "data/ClientVersion.h"
#include "data/GameConst.h"
#include "data/csv/TableCipher.h"
#include "engine/app/Program.h"
#include "engine/app/Screen.h"
#include "engine/gfx/Renderer.h"
#include "engine/loop/Clock.h"
#include "engine/world/Camera.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "presentation/sound/AudioManager.h"
#include "presentation/view/ScreenFit.h"
#include "presentation/view/VfxUtil.h"
#include "services/Analytics.h"
#include "services/LoungeService.h"
#include "services/Platform.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/PopupRule.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(Initializer)

namespace {
const AtProgramLoad reset(100, [] { Initializer::skipsTitle = false; });

// The lounge may name a screen of the game, from a thread of its own.
void StartLounge() {
    Platform::lounge->Initialize({"Brannic", "local-lounge-client0", "local-only"});
    // Called on the lounge's thread, so the work on screens is passed to the main thread. The code
    // is copied along, as the reference may no longer hold when its turn comes.
    Platform::lounge->onInGameMenuCode = [](const std::string& code) {
        VnDispatcher::RunOnMainThread([code] {
            Platform::lounge->CloseView();
            // Without a GotoUtil the view is closed and the code is dropped.
            if (GotoUtil::Instance)
                GotoUtil::Instance->GotoByCode(code);
        });
    };
}

// What the screen offers, and what the game draws of it.
void LogResolutions(const Renderer& renderer) {
    auto text = [](Vec2 size) { return Format("{0} x {1}", size.x, size.y); };
    std::vector<std::string> offered;
    for (Vec2 size : renderer.ScreenSizes())
        offered.push_back(text(size));
    if (!offered.empty())
        vn::traceInfo("Resolutions of the screen: " + EnumerableExtension::Join(offered, ", "));
    vn::traceInfo("Resolution of the game: " + text(renderer.Size()));
}
}  // namespace

std::string Initializer::DecryptStr(const std::string& text) {
    return TableCipher::Decipher(text, "text");
}

void Initializer::OnCreated() {
    vn::init(mainCanvas, mainCamera);
    GameConst::cheatUseTestChar = false;
    Effect::StaticInit("Effects");
    Projectile::StaticInit("Projectiles");
    Instance = this;
    // Takes the flag and clears it, so the title is skipped for this scene only and returns the
    // next time unless someone asks again.
    withoutTitle = std::exchange(skipsTitle, false);
    InitializerForTest::WakeOnce(preObjectsForInit);
    // A user info left in the static field takes the place of the one the User has.
    if (User::staticUserInfo)
        User::instance->userInfo = User::staticUserInfo;
    popupAccountRestore->SetActive(false);
    if (!withoutTitle)
        AudioManager::instance->PlayMusic(AudioManager::instance->musicTitle, 0);
    darkPanel->object->SetActive(true);
    whitePanel->object->SetActive(true);
    _canvasInGame = canvasInGame;
    // A scene with this object stops here: no title is prepared, no tables are loaded and no login
    // begins.
    if (Scenes::Find("CreatorIconCharacter"))
        return;
    PrepareScreen(fps, developerUserId, false);
    TextReward::LoadResources();
    PrepareTitle();
    StartRoutine(AwaitTables());
}

// Without vertical sync the frame rate of the settings alone paces the game.
void Initializer::PrepareScreen(SceneObject* fps, const std::string& developerUserId,
                                bool verticalSync) {
    // There may be no renderer; the rest is done all the same.
    if (Renderer* renderer = Program::GetRenderer()) {
        renderer->SetVerticalSync(verticalSync);
        LogResolutions(*renderer);
    }
    // The frame counter shows only if the stored user is the developer given.
    fps->SetActive(Preferences::GetString("__userId__") == developerUserId);
    // Hands over the width and the ratio of width to height, 1920 and about 1.78 for a screen of
    // 1920 x 1080.
    ScreenFit::ChangeResolution(Screen::size.x, Screen::size.x / Screen::size.y,
                                ScreenFit::baseRatio, true);
}

void Initializer::PrepareTitle() {
    textVersion->text = ClientVersion::TextWithServer();
    canvasUI->SetActive(false);
    canvasInGame->SetActive(false);
    canvasTitle->SetActive(!withoutTitle);
    popupRule->object->SetActive(!withoutTitle);
    popupRule->eventConfirm.Add(this, &Initializer::OnConfirmRule);

    // The listeners are in place before the tables load, because __Start may begin the login by
    // itself and its outcome comes back through these events.
    User& user = *User::instance;
    user.eventIntro.Add(this, &Initializer::OnIntro);
    user.eventStartGame.Add(this, &Initializer::OnStartGame);
    user.eventStartGameFailed.Add(this, &Initializer::OnStartGameFailed);
    user.eventLoadSuccess.Add(this, &Initializer::OnLoadSuccess);
    user.eventRemovedAccountAtLogin.Add(this, &Initializer::OnRemovedAccountAtLogin);
    FirebaseManager::instance->eventLoginStateChanged.Add(this,
                                                          &Initializer::OnTitleLoginStateChanged);
    // The comma drops whatever ResetStart gives and answers true.
    HttpNetworkManager::hookResetStart.Add(this, [this] { return ResetStart(), true; });

    titleLoginMenu->object->SetActive(false);
    ShowGameStartButtons(false);
    buttonStart->eventClick.Add(this, &Initializer::OnClickStart);
    buttonIntro->eventClick.Add(this, &Initializer::OnClickIntro);
    loginAccountTypeHolderButton->eventClick.Add(this, &Initializer::OnClickLogoutButton);
    textLogin->text = LC("데이터를 불러오는 중입니다...");
}

Routine Initializer::AwaitTables() {
    // Waiting a frame even if the tables are there means that __Start cannot run inside OnCreated.
    co_await NextFrame();
    // The tables may be loaded already, as they are when BattleStart has read a record. The flags
    // below are set either way.
    if (!DataTables::AreLoaded()) {
        co_await tables.LoadFirstBatch();
        co_await tables.LoadSecondBatch();
    }
    TableLoading::loadTask1Completed = TableLoading::loadTask2Completed = true;
    loadResult = true;
    __Start();
}

void Initializer::ApplyDeviceSettings() {
    VfxUtil::ChangeFPS(FPSType(Preferences::GetInt("__fpsType__", int(FPSType::Medium))));
    VnDeviceUtil::ResetUiDragThreshold(.5f);
}

void Initializer::__Start() {
    ApplyDeviceSettings();
    vn::traceInfoFormat("Time scale: {0}", Clock::Scale());
    // Without the title the login starts here, unless the User has started already, as after
    // BattleStart::Open. With the title, an open rule popup waits for the player's confirmation,
    // and a closed one counts as confirmed.
    if (withoutTitle && !User::instance->started)
        OnClickStart();
    else if (!withoutTitle && !popupRule->object->ActiveSelf())
        OnConfirmRule();
    Attribution::TrackEvent(Attribution::titleDataToken);
}

void Initializer::OnFirstRun() {
    darkPanelAnimator->enabled = true;
    // Starts fully white and fades out in .35 seconds of real time, so a changed time scale does
    // not matter. The panel is switched off only when the fade is over.
    whitePanel->color.a = 1;
    TweenVnExtension::DOFade(whitePanel.Get(), 0, .35f, ClockKind::real)
        .SetEase(Ease::InCubic)
        .SetTarget(whitePanel.Get())
        .OnComplete([panel = whitePanel] { panel->object->SetActive(false); });
    StartLounge();
    AccountMessages::TellWhatCameAlong();
    DelayCallIgnoreTimeScale(this, .2f, VnEngineUtil::DeleteRedundantEventSystems);
}

void Initializer::OnStartGame() {
    // The important objects are woken first. The others follow at once, or one by one in HandOver
    // if use_ObjectsForInitAsync is set.
    InitializerForTest::WakeOnce(objectsForInitImportant);
    if (!use_ObjectsForInitAsync)
        InitializerForTest::WakeOnce(objectsForInit);
    for (SceneObject* awake : objectAwakes)
        awake->SetActive(true);
    canvasUI->SetActive(true);
    // The canvas must carry a CanvasGroup, as it is used without a check.
    CanvasGroup& group = *canvasUI->GetComponent<CanvasGroup>();
    group.alpha = 1;
    group.blocksRaycasts = true;
    canvasInGame->SetActive(true);
    StartRoutine(HandOver());
}

// The title goes after a tenth of a second, however long the waking takes.
Routine Initializer::HandOver() {
    darkPanelAnimator->enabled = false;
    // Runs beside the loop below, which is why the title can go while objects are still being
    // woken.
    RoutineHandle hiding = DelayCallIgnoreTimeScale(this, .1f, [this] {
        canvasTitle->SetActive(false);
        darkPanel->object->SetActive(false);
    });
    // Does nothing without use_ObjectsForInitAsync, as OnStartGame has then woken them all.
    // Otherwise one object is woken every asyncFrame frames: 5 objects at 2 frames each take 10.
    for (size_t i = 0; use_ObjectsForInitAsync && i < objectsForInit.size(); ++i) {
        for (int frame = 0; frame < asyncFrame; ++frame)
            co_await NextFrame();
        InitializerForTest::WakeOnce({objectsForInit[i]});
    }
    // The delayed hiding uses this object, so it has to be over before the object is destroyed,
    // even if there was nothing to wake.
    co_await Until([hiding] { return !hiding.IsRunning(); });
    object->Destroy();
}
