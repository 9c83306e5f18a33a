#pragma once

#include "engine/text/DateTime.h"
#include "ui/framework/BaseFrame.h"
#include "ui/luck/RewardWheel.h"

// The village's wheel: a spin for every day since the last visit, up to 30, all spent at once.
class PopupVillageReward : public BaseFrame {
    COMPONENT(PopupVillageReward, BaseFrame, wheel, textRemainTime, buttonStart, textStart)
    REQUIRED(wheel, textRemainTime, buttonStart, textStart)

    Ref<RewardWheel> wheel;
    Ref<Label> textRemainTime, textStart;
    Ref<Button> buttonStart;

    static std::vector<WheelSlot> Slots();
    static int SpinsBy(DateTimeOffset time);
    static int GetRemainCount();
    void OnClickStart();
    void RefreshUI();
    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    bool busy = false;
    int shownCount = 0;
};
