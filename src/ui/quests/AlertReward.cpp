#include "ui/quests/AlertReward.h"

#include <algorithm>

#include "core/async/DelayCall.h"
#include "core/present/EffectAnimations.h"
#include "core/present/TweenShortcuts.h"
#include "engine/text/Utf.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(AlertReward)

void AlertReward::OnCreated() {
    instance = this;
    canvasGroup = GetComponent<CanvasGroup>();
    for (RewardView* item : rewardItemParent->GetComponentsInChildren<RewardView>(true))
        rewardItems.emplace_back(item);
}

void AlertReward::ShowAlertRewards(const std::string& message,
                                   const std::vector<VEKReward>& rewards, float duration) {
    constexpr int longest = 1024;  // UTF-16 units
    imageAlert->SetActive(true);
    textAlert->text = CutUtf16(message, longest);
    Tweens::Kill(canvasGroup.Get());
    canvasGroup->alpha = 0;
    TweenVnExtension::DOFade(canvasGroup, 1, 0.5f, ClockKind::real).SetTarget(canvasGroup.Get());
    Ref<RectTransform> banner = imageAlert->rect;
    Tween::Make(
        0.25f, ClockKind::real, [] {},
        [banner](float way) { banner->contentShift = {0, 40 * (1 - way)}; })
        .SetEase(Ease::OutBack)
        .SetTarget(canvasGroup.Get())
        .Link(imageAlert);

    for (const Ref<RewardView>& item : rewardItems)
        item->object->SetActive(false);
    for (size_t i = 0; i < std::min(rewards.size(), rewardItems.size()); ++i)
        ShowItem(i, rewards[i]);
    UiSound::Play(&AudioClips::stageClearSound);
    TweenVnExtension::DOShineStart(cover);

    vn::cancelCall(delayCallId);
    delayCallId = -1;
    if (duration > 0) {
        Ref<AlertReward> self = this;
        delayCallId = vn::delayCallIgnoreTimeScale(duration, [self] {
            if (self)
                self->CloseAlert();
        });
    }
}

// One after another.
void AlertReward::ShowItem(size_t slot, const VEKReward& reward) {
    RewardView& item = *rewardItems[slot];
    item.SetReward(reward, "");
    item.object->SetActive(true);
    if (auto* group = item.GetComponent<CanvasGroup>()) {
        group->alpha = 0;
        TweenVnExtension::DOFade(group, 1, 0.3f, ClockKind::real)
            .SetDelay(0.05f * float(slot))
            .SetTarget(canvasGroup.Get());
    }
}

void AlertReward::CloseAlert() {
    vn::cancelCall(delayCallId);
    delayCallId = -1;
    Ref<SceneObject> banner = imageAlert;
    TweenVnExtension::DOFade(canvasGroup, 0, 0.5f, ClockKind::real)
        .SetTarget(canvasGroup.Get())
        .OnComplete([banner] {
            if (banner)
                banner->SetActive(false);
        });
}

void AlertReward::OnDestroyed() { vn::cancelCall(delayCallId); }
