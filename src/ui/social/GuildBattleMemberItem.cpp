/*
 * Fills one seat with a member's name and power, or leaves it empty, and opens that member's
 * profile on a click. The labels and pictures are optional, so each is tested before use.
 */
#include "ui/social/GuildBattleMemberItem.h"

#include "core/text/StringUtil.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/social/profile/PopupOtherUserInfo.h"

REGISTER_COMPONENT(GuildBattleMemberItem)

static constexpr float nameRoom = 30;  // canvas units

void GuildBattleMemberItem::OnCreated() {
    // Starts as an empty seat; the index of -1 makes clicks do nothing.
    SetGuildMember({}, -1, -1);
    if (Button* button = GetComponent<Button>())
        button->eventClick.Add(this, &GuildBattleMemberItem::OnClickRankingItem);
}

void GuildBattleMemberItem::SetGuildMember(const std::optional<std::string>& userNickName,
                                           int memberIdx, double power) {
    userIdx = memberIdx;
    if (textName)
        textName->text = StringUtil::StripTags(userNickName.value_or(""));
    if (textPower)
        textPower->text = power == -1 ? "" : NumberHelper::GetNumString(power, 0);
    // A named seat moves up by half of nameRoom, 15 units.
    if (imageSeat)
        imageSeat->object->rect->SetAnchoredPosition({0, userNickName ? nameRoom / 2 : 0});
    // Compared with the tags still in the name; an empty optional equals no nickname, so an empty
    // seat is not marked.
    if (imageMe)
        imageMe->enabled = userNickName == User::instance->userInfo->userNickName;
}

void GuildBattleMemberItem::OnClickRankingItem() {
    if (userIdx >= 0)
        PopupOtherUserInfo::Ask(*this, userIdx);
}
