#pragma once

#include <string>
#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "ui/items/Item.h"

// The banner over the battle when a stage is cleared for the first time: which one, and what it
// brought. It takes no taps and goes by itself.
class AlertReward : public Component {
    COMPONENT(AlertReward, Component, imageAlert, textAlert, rewardItemParent, rewardItems,
              clearAnimator, chapterText, clearText, male, female)
    REQUIRED(imageAlert, textAlert, rewardItemParent)

    Ref<SceneObject> imageAlert;  // all that is seen
    Ref<Label> textAlert;
    Ref<SceneObject> rewardItemParent;
    std::vector<Ref<Item>> rewardItems;  // none: all below `rewardItemParent`
    Ref<SceneObject> clearAnimator;      // plays as it appears, in the place of the message
    Ref<Label> chapterText, clearText;
    Ref<SceneObject> male, female;  // of two figures, the second cheers
    static inline Ref<AlertReward> instance;

    // The texts are translated already. It stays for `duration` real seconds, or with 0 until it
    // is closed.
    void ShowAlertRewards(const std::string& message, const std::string& chapterName,
                          const std::string& clearStr, const std::vector<VEKReward>& rewards,
                          float duration);
    void CloseAlert();
    void SetOffItems();
    // Light sweeps over "Frame/Cover", again and again.
    void StartShinePanel();

    void OnCreated() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    void ShowAlertRewardsTest();

private:
    Tween FadeTo(float alpha);
    void ShowItems(const std::vector<VEKReward>& rewards);
    void CloseAfter(float seconds);

    Ref<CanvasGroup> canvasGroup;
    Tween fading;
    int delayCallId = -1;
};
