/*
 * Turns a member's data into portrait, name, power, grade and connection state. Derived rows call
 * Show and then add their own parts.
 */
#include "ui/guild/GuildMemberLook.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/text/StringUtil.h"
#include "data/rules/GuildRules.h"
#include "data/text/NumberHelper.h"
#include "data/text/TimeHelper.h"
#include "ui/framework/LocalizeString.h"
#include "ui/guild/GuildWidgets.h"

REGISTER_COMPONENT(GuildMemberLook)

void GuildMemberLook::Show(const GuildMemberInfo& info) {
    imagePortrait->sprite = CharacterIconSystem::GetChracterIcon(info.profileImageId);
    imagePortrait->object->Parent()->SetActive(imagePortrait->sprite != nullptr);
    textUserNickName->text = StringUtil::StripTags(info.userNickName);
    textPower->text = Format(LC("<color=#3fc6f7>전투력 : </color>{0}"),
                             NumberHelper::GetNumString(info.power, 0));
    textRank->text = GuildWidgets::RankName(info.rank);
    auto rank = GuildRank(info.rank);
    // Any grade but master gets the vice master's sprite here, which is harmless because the next
    // line hides the image for grades that may not manage.
    imageRank->sprite = rank == GuildRank::master ? spriteMaster : spriteSubMaster;
    imageRank->object->SetActive(GuildRules::MayManage(rank));

    bool isOnline = info.isLogin > 0;
    textConnect->text =
        isOnline ? LC("접속중")
                 : TimeHelper::GetPastTimeLocalString(int(std::min(info.GetLastTime(), 2e9f)));
    imageConnect->sprite = isOnline ? spriteOnline : spriteOffline;
}
