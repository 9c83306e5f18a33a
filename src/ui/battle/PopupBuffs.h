#pragma once

#include "core/io/Json.h"
#include "data/rules/AdRules.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

struct AdBuff;

// Gives one of the four buffs, or more time of it, for an advertisement.
class PopupBuffs : public BaseFrame {
    COMPONENT(PopupBuffs, BaseFrame, buttonAttack, buttonEpRegen, buttonLifeArmor, buttonReward,
              textLimit)
    REQUIRED(buttonAttack, buttonEpRegen, buttonLifeArmor, buttonReward, textLimit)

    static constexpr double adBlockTime =
        AdRules::fullBuffSeconds;  // with more seconds left a buff is full

    Ref<Button> buttonAttack, buttonEpRegen, buttonLifeArmor, buttonReward;
    Ref<Label> textLimit;
    const AdBuff* currentBuff = nullptr;  // being asked for

    void ReqGetBuff(const AdBuff& buff);
    void AdRewardResultCallback(bool result);
    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;
    void OnEnabled() override;

private:
    void ShowOffers(bool value);
    void SendToMailbox();
    void Request(const AdBuff& buff);
    void Rest(float buttonDelay);

    bool rewardHttpWait = false;
};
