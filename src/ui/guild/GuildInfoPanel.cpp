/*
 * Shows the player's guild, or blanks without one, from what User holds. ReqInfo draws that at
 * once and then asks the server; later changes arrive through the two guild events, which call
 * RefreshInfo again. Setting reserveReqInfo puts the request off to OnLateFrame.
 */
#include "ui/guild/GuildInfoPanel.h"

#include "core/text/StringUtil.h"
#include "data/rules/GuildRules.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/guild/GuildWidgets.h"

REGISTER_COMPONENT(GuildInfoPanel)

void GuildInfoPanel::OnCreated() {
    User::instance->eventChangeGuildInfo.Add(this, [this](GuildInfo*) { RefreshInfo(); });
    // The player's own grade stands here too.
    User::instance->eventChangeGuildMemberInfo.Add(this,
                                                   [this](GuildMemberInfo&) { RefreshInfo(); });
    buttonManageGuild->eventClick.Add(this, &GuildInfoPanel::OnClickManageGuild);
}

void GuildInfoPanel::OnLateFrame() {
    // The flag is cleared as it is read, so setting it several times in one frame leads to a
    // single ReqInfo.
    if (std::exchange(reserveReqInfo, false))
        ReqInfo();
}

void GuildInfoPanel::ReqInfo() {
    RefreshInfo();
    guildMemberPanel->RefreshInfo();
    if (User::instance->GetGuildIdx() != 0)
        ServerRequest{.action = "/getGuildInfo", .body = GuildWidgets::OwnGuild()}.Send(this);
}

void GuildInfoPanel::RefreshInfo() {
    const User& user = *User::instance;
    // A guild whose member list is still empty is shown as no guild. The bonus panel below goes by
    // guildInfo alone.
    if (user.guildInfo && !user.guildMemberInfos.empty())
        ShowGuild(*user.guildInfo);
    else
        ShowNoGuild();
    guildBonusPanel->RefreshInfo();
}

void GuildInfoPanel::ShowGuild(const GuildInfo& guild) {
    GuildWidgets::ShowSummary(guild, *textGuildName, *textLevel, *textMasterName, *textHumanNum);
    GuildWidgets::ShowMark(imageMark.Get(), guild.guildMarkIdx);
    // Description and notice are typed by players, so tags are taken out before the label gets
    // them.
    textGuildDesc->text = StringUtil::StripTags(guild.guildDesc);
    textNotice->text = StringUtil::StripTags(guild.notice);
    double needed = double(GuildRules::ExpOfLevel(guild.level));
    textExp->text = Format("{0}/{1}", guild.exp, needed);
    // 50 of 200 fills a quarter. A level that needs 0 leaves the bar empty instead of dividing by
    // zero.
    imageExp->fillAmount = needed > 0 ? float(guild.exp / needed) : 0.f;
    textMyRank->text = Format(LC("<color=#3fc6f7>내 길드 등급 : </color>{0}"),
                              GuildWidgets::RankName(User::instance->GetMyGuildRank()));
}

void GuildInfoPanel::ShowNoGuild() {
    for (const Ref<Label>& label : {textGuildName, textGuildDesc, textNotice, textLevel, textExp,
                                    textMasterName, textHumanNum, textMyRank})
        label->text = "";
    GuildWidgets::ShowMark(imageMark.Get(), {});
    imageExp->fillAmount = 0.f;
}

void GuildInfoPanel::OnClickManageGuild() {
    // The member list is not needed here, so the popup can open while the panel still shows
    // blanks.
    if (!User::instance->guildInfo)
        return AlertUI::Show("먼저 길드에 가입해야 합니다.");
    PopupGuildManageGuild::instance->SetGuildInfo(*User::instance->guildInfo);
}
