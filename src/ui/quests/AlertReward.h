#pragma once

#include <string>
#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/RewardView.h"

// The banner over the battle when a stage is cleared for the first time: which one, and what it
// brought. It takes no taps and goes by itself.
class AlertReward : public Component {
    COMPONENT(AlertReward, Component, imageAlert, textAlert, cover, rewardItemParent)
    REQUIRED(imageAlert, textAlert, cover, rewardItemParent)

    Ref<SceneObject> imageAlert;  // all that is seen
    Ref<Label> textAlert;
    Ref<Image> cover;  // light sweeps over it
    Ref<SceneObject> rewardItemParent;
    std::vector<Ref<RewardView>> rewardItems;
    static inline Ref<AlertReward> instance;

    // In real seconds; stays with 0.
    void ShowAlertRewards(const std::string& message, const std::vector<VEKReward>& rewards,
                          float duration);
    void CloseAlert();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void ShowItem(size_t slot, const VEKReward& reward);

    Ref<CanvasGroup> canvasGroup;
    int delayCallId = -1;
};
