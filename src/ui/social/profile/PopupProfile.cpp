/*
 * Shows the player's name, picture, team level and income bonuses, all read from User. Opening the
 * popup refreshes everything, while the two events connected at creation refresh just the picture
 * or the upgrades; their arguments are ignored and the values read afresh.
 */
#include "ui/social/profile/PopupProfile.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/text/StringUtil.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(PopupProfile)

void PopupProfile::OnCreated() {
    User::instance->EventChangeProfileImageId.Add(this, &PopupProfile::OnChangeProfileImageId);
    User::instance->eventChangeUpgrade.Add(this, &PopupProfile::OnChangeUpgrade);
}

void PopupProfile::OnEnabled() {
    BaseFrame::OnEnabled();
    const User& user = *User::instance;
    std::string name = StringUtil::StripTags(user.userInfo->userNickName);
    // The colour goes on after StripTags, which would otherwise take it off again, and before the
    // title is joined, so it encloses the name alone.
    textName->text = User::NickNameWithCalledTitleToStr("<color=#FFF6E6>" + name + "</color>",
                                                        user.userInfo->calledTitleKey);
    RefreshProfileImage();
    RefreshUpgrades();
}

void PopupProfile::RefreshProfileImage() {
    imageProfile->sprite =
        CharacterIconSystem::GetChracterIcon(User::instance->userInfo->profileImageId);
    // An image without a sprite is switched off.
    imageProfile->enabled = imageProfile->sprite != nullptr;
}

void PopupProfile::RefreshUpgrades() {
    const User& user = *User::instance;
    textTeamLevel->text = std::to_string(user.GetTeamLevel());
    textGold->text = Format(LC("돈 획득 +{0}%"), ToStringLC(user.GetGoldBonus(), "N0"));
    textIngot->text = Format(LC("강화석 획득 +{0}%"), ToStringLC(user.GetIngotBonus(), "N0"));
}
