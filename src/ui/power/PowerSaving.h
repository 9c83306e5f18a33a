#pragma once

#include <vector>

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/framework/widgets/RectTransformInfo.h"

class Camera;
class ChapterCsvData;

// Lets the party fight on with as little picture and sound as possible, behind a clock and a few
// numbers. The same rest without this screen serves while an advertisement plays.
class PowerSaving : public Component {
    COMPONENT(PowerSaving, Component, camerasToTurnOff, objectsToTurnOff, batterLevelText,
              textMapTitle, textDateTime, killPerMinuteText, deadCountText, serverTimeText,
              exitDragSlider, exitCaption, imageBattery, spriteBattery, spriteBatteryCharging,
              spriteNoBattery, combatRewardButton, masterCanvas)
    REQUIRED(batterLevelText, textMapTitle, textDateTime, killPerMinuteText, deadCountText,
             serverTimeText, exitDragSlider, exitCaption, imageBattery)

    static inline Ref<PowerSaving> Instance;

    std::vector<Ref<Camera>> camerasToTurnOff;
    std::vector<Ref<SceneObject>> objectsToTurnOff;
    Ref<Label> batterLevelText, textMapTitle, textDateTime, killPerMinuteText, deadCountText,
        serverTimeText;
    Ref<Slider> exitDragSlider;
    Ref<Label> exitCaption;  // fades as the handle passes over it
    Ref<Image> imageBattery;
    const Sprite *spriteBattery = nullptr, *spriteBatteryCharging = nullptr,
                 *spriteNoBattery = nullptr;
    Ref<RectTransform> combatRewardButton;  // borrowed from the battle, with its panel
    Ref<Canvas> masterCanvas;

    void StartPowerSaving();
    void EndPowerSaving();
    // Whether this screen is on, and not only the same rest behind an advertisement.
    static bool IsOn();
    static void SetInstantVomuleMute(bool mute);

    static std::string KillsPerMinute(int kills, float elapsedTime);
    static std::string BatteryText(std::optional<float> level);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void StartPowerSavingInstant();
    void EndPowerSavingInstant();
    void SetActiveTurnOffCameras(bool value);
    void SetActiveTurnOffObjects(bool value);
    void SetFrameRate(bool saving);
    void BorrowLoot();
    void ReturnLoot();

    void OnInactive();
    void OnChangeRemoteConfig();
    void OnStartChapter(const ChapterCsvData& chapter);
    void OnChangeSlider(float value);
    void ResetSlider();
    void OnMouseDown__(const InputEvent&) { SetFrameRate(false); }
    void OnMouseUp__(const InputEvent&) { SetFrameRate(true); }
    void OnIntervalCall();
    void RefreshClocks();

    RectTransformInfo combatRewardButtonInfo, combatRewardPanelInfo;
    bool lootWasOpen = false;
    int _intervallCallId = -1;
    bool _savedMultiTouchEnable = true;
    int _savedTargetFrameRate = 0, _savedRenderFrameInterval = 1;
    float remainUpdateTime = 1;
    Ref<SceneObject> _written;  // the text that goes on afterwards
};
