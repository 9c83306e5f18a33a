/*
 * Extends the common look of a member with guild points, a mark on the player's own row and a
 * manage button. The row keeps a copy of the member, which the button hands to
 * PopupGuildManageMember.
 */
#include "ui/guild/GuildMemberItem.h"

#include "data/rules/GuildRules.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/guild/PopupGuildManageMember.h"

REGISTER_COMPONENT(GuildMemberItem)

void GuildMemberItem::SetGuildMemberInfo(const GuildMemberInfo& info, bool showPoint) {
    guildMemberInfo = info;
    Show(info);
    textPoint->object->SetActive(showPoint);
    textPoint->text = Format(LC("<color=#3fc6f7>길드 점수(주간) : </color>{0}({1})"),
                             ToStringLC(info.point, "N0"), ToStringLC(info.weekPoint, "N0"));

    const User& user = *User::instance;
    bool isMe = info.userIdx == user.userInfo->userIdx;
    // Nobody can expel themselves; otherwise the player's grade is weighed against the member's.
    // The result changes just the button's title, and the click opens the same popup either way.
    bool canExpel =
        !isMe && GuildRules::MayExpel(GuildRank(user.GetMyGuildRank()), GuildRank(info.rank));
    textManage->text = canExpel ? LC("관리") : LC("보기");
    // Optional: a template may come without this image.
    if (imageMe)
        imageMe->object->SetActive(isMe);
}

void GuildMemberItem::OnClickManage() {
    PopupGuildManageMember::instance->SetGuildMemberInfo(guildMemberInfo, true);
}
