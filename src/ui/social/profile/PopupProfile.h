#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

// The player's picture, the team's level and what the upgrades add to the income.
class PopupProfile : public BaseFrame {
    COMPONENT(PopupProfile, BaseFrame, textName, textTeamLevel, textGold, textIngot, imageProfile)
    REQUIRED(textName, textTeamLevel, textGold, textIngot, imageProfile)

    Ref<Label> textName;  // under the title that the player wears
    Ref<Label> textTeamLevel, textGold, textIngot;
    Ref<Image> imageProfile;

    void RefreshProfileImage();
    void OnChangeProfileImageId(const std::string&) { RefreshProfileImage(); }
    void OnChangeUpgrade(const std::string&, int) { RefreshUpgrades(); }

    void OnCreated() override;
    void OnEnabled() override;

private:
    void RefreshUpgrades();
};
