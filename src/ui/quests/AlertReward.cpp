/*
 * Fades a banner in, fills its slots with rewards and takes it away after a delay.
 * ShowAlertRewards drives it all and may be called while the banner is still up: the fade then
 * starts again from 0, and the running tween and the pending close are both replaced. CloseAlert
 * goes the other way, whether called from outside or by the delayed call.
 */
#include "ui/quests/AlertReward.h"

#include <algorithm>

#include "core/async/DelayCall.h"
#include "core/present/EffectAnimations.h"
#include "core/present/TweenShortcuts.h"
#include "engine/text/Utf.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(AlertReward)

void AlertReward::OnCreated() {
    instance = this;
    canvasGroup = GetComponent<CanvasGroup>();
    if (rewardItems.empty())
        rewardItems = ListEntries::Of<Item>(*rewardItemParent);
}

void AlertReward::ShowAlertRewards(const std::string& message, const std::string& chapterName,
                                   const std::string& clearStr,
                                   const std::vector<VEKReward>& rewards, float duration) {
    constexpr int longest = 1024;  // UTF-16 units
    imageAlert->SetActive(true);
    canvasGroup->alpha = 0;
    FadeTo(1);
    textAlert->text = CutUtf16(message, longest);
    ShowItems(rewards);
    UiSound::Play(&AudioClips::stageClearSound);
    StartShinePanel();
    CloseAfter(duration);
    // It may still be active from the last banner, so it is switched off first and then appears
    // anew.
    if (clearAnimator) {
        textAlert->object->SetActive(false);
        clearAnimator->SetActive(false);
        clearAnimator->SetActive(true);
    }
    if (chapterText)
        chapterText->text = chapterName;
    if (clearText)
        clearText->text = clearStr;
    if (male)
        male->SetActive(false);
    if (female)
        female->SetActive(true);
}

void AlertReward::ShowAlertRewardsTest() {
    ShowAlertRewards("챕터 클리어 테스트", "테스트 챕터", "클리어", {}, 3);
}

Tween AlertReward::FadeTo(float alpha) {
    // Two fades would both write the alpha, so the earlier one has to end first.
    fading.Kill();
    return fading = TweenVnExtension::DOFade(canvasGroup, alpha, 0.5f, ClockKind::real);
}

void AlertReward::ShowItems(const std::vector<VEKReward>& rewards) {
    SetOffItems();
    rewardItemParent->SetActive(!rewards.empty());
    // Rewards without a slot are left out: of 8 rewards for 6 slots, the last two are not shown.
    for (size_t i = 0; i < std::min(rewards.size(), rewardItems.size()); ++i) {
        rewardItems[i]->SetReward(rewards[i], "");
        rewardItems[i]->ShowAppearAni(float(i) * .05f, true);
    }
}

void AlertReward::SetOffItems() {
    for (Item* item : rewardItems) {
        item->SetNormalColor();
        item->object->SetActive(false);
    }
}

void AlertReward::StartShinePanel() {
    TweenVnExtension::DOShineStart(object->Find("Frame/Cover")->GetComponent<Image>());
}

// In the place of the close that was due; 0 for none.
void AlertReward::CloseAfter(float seconds) {
    // The id is cleared as it is handed over, so the same call is not cancelled twice.
    vn::cancelCall(std::exchange(delayCallId, -1));
    if (seconds > 0)
        delayCallId = vn::delayCallIgnoreTimeScale(seconds, [self = Ref(this)] {
            // The component may be gone when the delay is over.
            if (self)
                self->CloseAlert();
        });
}

void AlertReward::CloseAlert() {
    CloseAfter(0);
    // The banner is switched off only after the fade, or it would vanish at once.
    FadeTo(0).OnComplete([banner = imageAlert] {
        if (banner)
            banner->SetActive(false);
    });
}

void AlertReward::OnDestroyed() { CloseAfter(0); }
