/*
 * Puts the game to rest and wakes it: picture, sound, frame rate and multi-touch go down, and a
 * dark screen shows clocks, battery and kills. StartPowerSavingInstant and EndPowerSavingInstant
 * do the bare rest; StartPowerSaving and EndPowerSaving wrap them with the screen, its timer, the
 * text that was being written and the loot panel borrowed from the battle. ViewSettings holds the
 * one flag that both kinds share, and it guards each way in and out. Starting saves what it
 * lowers, so start and end must take turns, or lowered values would be saved as the normal ones.
 */
#include "ui/power/PowerSaving.h"

#include "battle/stage/StageSystem.h"
#include "battle/units/InputSystem.h"
#include "core/async/DelayCall.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/objects/VnKey.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/app/Screen.h"
#include "engine/platform/DeviceClock.h"
#include "engine/ui/EventSystem.h"
#include "engine/world/Camera.h"
#include "player/RemoteConfig.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "presentation/sound/AudioManager.h"
#include "services/Battery.h"
#include "ui/account/NetworkScreens.h"
#include "ui/account/SettingFrame.h"
#include "ui/battle/CombatRewardPanel.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/widgets/PointerEventDetector.h"

REGISTER_COMPONENT(PowerSaving)

namespace {
// The flag changes first: the volume calls are given no value, so they have to find the new state
// for themselves.
void SetSilence(bool saving) {
    ViewSettings::SetPowerSaving(saving);
    if (AudioManager* audio = AudioManager::instance) {
        audio->SetMusicVolume();
        audio->SetSoundVolume();
    }
}

// Behind the dark nobody would see why the game has stopped.
bool NoticeStands() {
    // Without NetworkScreens the cast gives null, which counts as no notice.
    auto* screens = dynamic_cast<NetworkScreens*>(NetworkView::instance.Get());
    return screens && (screens->popupStop->object->ActiveSelf() ||
                       screens->popupServerInfo->object->ActiveSelf());
}

// The parent comes first, as the sibling index counts among its children. With anchors and pivot
// at the middle of the lower edge, position is measured from there: {-549, 60} is 549 to the left
// and 60 up.
void StandOnLowerEdge(RectTransform& rect, SceneObject* parent, int sibling, Vec2 position) {
    rect.object->SetParent(parent, false);
    rect.object->SetSiblingIndex(sibling);
    rect.SetAnchors({.5f, 0}, {.5f, 0});
    rect.SetPivot({.5f, 0});
    rect.SetAnchoredPosition(position);
    rect.object->SetLocalScale({1, 1, 1});
}
}  // namespace

// 30 kills in 90 seconds make 20 a minute. Before any time has passed it is 0, not a division by
// zero. The double keeps kills * 60 from overflowing an int.
std::string PowerSaving::KillsPerMinute(int kills, float elapsedTime) {
    return NumberText(elapsedTime > 0 ? double(kills) * 60 / elapsedTime : 0.0, "F2");
}

// level runs from 0 to 1. Halves go to the even number: .125 gives 12%, .375 gives 38%.
std::string PowerSaving::BatteryText(std::optional<float> level) {
    return level ? Format("{0}%", int(RoundToEven(*level * 100))) : LC("Not Available");
}

void PowerSaving::OnCreated() {
    Instance = this;
    if (StageSystem::instance)
        StageSystem::instance->eventStartStage.Add(this, &PowerSaving::OnStartChapter);
    InputSystem::eventInactive.Add(this, &PowerSaving::OnInactive);
    User::instance->eventChangeRemoteConfig.Add(this, &PowerSaving::OnChangeRemoteConfig);
    exitDragSlider->eventValueChanged.Add(this, &PowerSaving::OnChangeSlider);
    auto& pointer = *exitDragSlider->GetComponent<PointerEventDetector>();
    // Letting go or sliding off before the end takes the handle back to the start, so leaving
    // needs one whole pull.
    pointer.onPointerUp.Add(this, [this](PointerEvent&) { ResetSlider(); });
    pointer.onPointerExit.Add(this, [this](PointerEvent&) { ResetSlider(); });
    // Comes after the listeners are added, since OnInactive has to be heard while this screen is
    // hidden.
    object->SetActive(false);
}

void PowerSaving::OnInactive() {
    if (SettingFrame::isAutoPowerSaving && !NoticeStands())
        StartPowerSaving();
}

// It has just brought other frame rates, which are for the time after the rest.
void PowerSaving::OnChangeRemoteConfig() {
    if (!ViewSettings::IsPowerSaving())
        return;
    // Saved before SetFrameRate writes over it. If the config brought 60, the rest goes on at its
    // own rate and ends at 60.
    _savedTargetFrameRate = Screen::targetFrameRate;
    SetFrameRate(true);
}

// A chapter dungeon shares one name among its battles, so the battle's number is added.
void PowerSaving::OnStartChapter(const ChapterCsvData& chapter) {
    textMapTitle->text = !chapter.IsChapterDungeon()
                             ? chapter.name
                             : Format("{0} {1}", chapter.name, StageSystem::instance->battleNum);
}

void PowerSaving::SetActiveTurnOffCameras(bool value) {
    for (Camera* camera : camerasToTurnOff)
        if (camera)
            camera->enabled = value;
}

void PowerSaving::SetActiveTurnOffObjects(bool value) {
    for (SceneObject* listed : objectsToTurnOff)
        if (listed)
            listed->SetActive(value);
}

// With false it puts back the saved values, so those must have been taken before. The mouse
// handlers also use it during a rest: full rate while pressed, the low one after.
void PowerSaving::SetFrameRate(bool saving) {
    Screen::targetFrameRate =
        saving ? RemoteConfig::current.powerSavingFrameRate : _savedTargetFrameRate;
    Screen::drawInterval = saving ? 1 : _savedRenderFrameInterval;
}

void PowerSaving::SetInstantVomuleMute(bool mute) {
    // Asking for the state that already holds does nothing; a second start would save the lowered
    // values over the real ones.
    if (!Instance || mute == ViewSettings::IsPowerSaving())
        return;
    if (mute)
        Instance->StartPowerSavingInstant();
    else
        Instance->EndPowerSavingInstant();
}

void PowerSaving::StartPowerSavingInstant() {
    SetSilence(true);
    SetActiveTurnOffObjects(false);
    SetActiveTurnOffCameras(false);
    _savedMultiTouchEnable = std::exchange(Input::multiTouch, false);
    // Both rates are read before SetFrameRate lowers them.
    _savedTargetFrameRate = Screen::targetFrameRate;
    _savedRenderFrameInterval = Screen::drawInterval;
    SetFrameRate(true);
    // Only its picture goes: open screens stay open, and cards are still picked.
    if (masterCanvas)
        masterCanvas->enabled = false;
}

// Cameras and objects are switched on whether or not they were on before. The refresh stands last
// so that it can set them right for the screens that are open.
void PowerSaving::EndPowerSavingInstant() {
    SetActiveTurnOffObjects(true);
    SetActiveTurnOffCameras(true);
    SetSilence(false);
    Input::multiTouch = _savedMultiTouchEnable;
    SetFrameRate(false);
    if (masterCanvas)
        masterCanvas->enabled = true;
    BaseFrame::RefreshInGameUIAndCamera();
}

// Both are needed: the flag alone may be the rest behind an advertisement, and the object stays
// active for a frame after a rest has ended.
bool PowerSaving::IsOn() {
    return ViewSettings::IsPowerSaving() && Instance && Instance->object->ActiveSelf();
}

void PowerSaving::StartPowerSaving() {
    if (ViewSettings::IsPowerSaving())
        return;
    StartPowerSavingInstant();
    // Who looks for a key that ends it neither sends nor changes a text that was being written.
    _written = EventSystem::Selected();
    EventSystem::Select(nullptr);
    // The pull that ended the last rest may have gone on after it.
    ResetSlider();
    _intervallCallId =
        vn::intervalCall(5, [self = Ref(this)] { self->OnIntervalCall(); }, true, true);
    // There may be no chapter yet; then the title keeps its text.
    if (const ChapterCsvData* chapter = StageSystem::instance->currentChapterData)
        OnStartChapter(*chapter);
    // Filled before the screen shows, or old times would stand there until OnFrame's next turn.
    RefreshClocks();
    BorrowLoot();
    object->SetActive(true);
    // Listened to just during the rest; EndPowerSaving removes both.
    VnKey::Instance()->OnMouseDown.Add(this, &PowerSaving::OnMouseDown__);
    VnKey::Instance()->OnMouseUp.Add(this, &PowerSaving::OnMouseUp__);
}

void PowerSaving::EndPowerSaving() {
    if (!ViewSettings::IsPowerSaving())
        return;
    vn::cancelCall(_intervallCallId);
    ResetSlider();
    ReturnLoot();
    EndPowerSavingInstant();
    // The text field may have been closed or hidden during the rest, and then it is not selected.
    if (_written && _written->ActiveInHierarchy())
        EventSystem::Select(_written);
    // The flag is read in the next frame, not now, so a rest that has started again by then keeps
    // its screen.
    DONextFrame(this, [this] { object->SetActive(ViewSettings::IsPowerSaving()); });
    VnKey::Instance()->OnMouseDown.RemoveAll(this);
    VnKey::Instance()->OnMouseUp.RemoveAll(this);
}

void PowerSaving::BorrowLoot() {
    if (!combatRewardButton)
        return;
    RectTransform& panel = *CombatRewardPanel::instance->rectTransform;
    // Both places are saved before anything moves, since ReturnLoot puts them back from there.
    combatRewardButtonInfo.SaveInfo(*combatRewardButton);
    combatRewardPanelInfo.SaveInfo(panel);
    StandOnLowerEdge(*combatRewardButton, object->Child(1), 1, {-549, 60});
    StandOnLowerEdge(panel, object->Child(1), 2, {0, 47});
    // Around the middle this reaches from -500 to 500, so the button at -549 stands just left of
    // it.
    panel.SetSizeDelta({1000, 74});
    // Here it is always open, and its button only a sign.
    lootWasOpen = panel.object->ActiveSelf();
    panel.object->SetActive(true);
    combatRewardButton->GetComponent<Button>()->enabled = false;
}

void PowerSaving::ReturnLoot() {
    if (!combatRewardButton)
        return;
    RectTransform& panel = *CombatRewardPanel::instance->rectTransform;
    combatRewardButtonInfo.LoadOriInfo(*combatRewardButton);
    combatRewardPanelInfo.LoadOriInfo(panel);
    // The panel was forced open for the rest; one that was closed before closes again.
    panel.object->SetActive(lootWasOpen);
    combatRewardButton->GetComponent<Button>()->enabled = true;
}

void PowerSaving::OnChangeSlider(float value) {
    // The caption is half gone at .25 and fully at .5; max keeps it from going below 0 after that.
    exitCaption->color.a = std::max(0.f, 1 - 2 * value);
    if (value == 1)
        EndPowerSaving();
}

// The slider is set without its event, so OnChangeSlider does not run and the caption has to be
// restored here.
void PowerSaving::ResetSlider() {
    exitDragSlider->SetSilently(0);
    exitCaption->color.a = 1;
}

// The slower numbers; the clocks have their own turn in OnFrame. A battery that can't be read is
// passed on as an empty level.
void PowerSaving::OnIntervalCall() {
    std::optional<Battery> battery = Battery::Read();
    batterLevelText->text = BatteryText(battery ? std::optional(battery->level) : std::nullopt);
    const StageSystem& stage = *StageSystem::instance;
    killPerMinuteText->text = KillsPerMinute(stage.monsterKillCount, stage.elapsedTime);
    deadCountText->text = std::to_string(stage.playerDeadCount);
}

void PowerSaving::RefreshClocks() {
    textDateTime->text = DeviceClock::Now().ToString("HH:mm:ss");
    serverTimeText->text = SettingFrame::GetServerTimeStr();
    std::optional<Battery> battery = Battery::Read();
    // The missing battery is tested first, as charging can't be read from an empty optional.
    imageBattery->sprite = !battery            ? spriteNoBattery
                           : battery->charging ? spriteBatteryCharging
                                               : spriteBattery;
}

void PowerSaving::OnFrame() {
    remainUpdateTime -= Clock::RealDelta();
    if (remainUpdateTime > 0)
        return;
    // Set to 1 and not added to, so a long frame costs one refresh and is not caught up with
    // several.
    remainUpdateTime = 1;
    RefreshClocks();
}

// The server may send a resting game back to the title.
void PowerSaving::OnDestroyed() {
    // What is put back here is global and would outlast this object; after a normal end there is
    // nothing left to undo.
    if (!ViewSettings::IsPowerSaving())
        return;
    ViewSettings::SetPowerSaving(false);
    Input::multiTouch = _savedMultiTouchEnable;
    SetFrameRate(false);
}
