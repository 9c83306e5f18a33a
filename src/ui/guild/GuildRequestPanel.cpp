/*
 * Lists the guilds with a pending join request and lets the player withdraw one after a question.
 * Enabling the panel and changes of the guild just raise reserveReqInfo; the late frame turns it
 * into one request, whose reply goes to TakeList.
 */
#include "ui/guild/GuildRequestPanel.h"

#include "core/text/StringUtil.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildRequestPanel)

void GuildRequestPanel::OnCreated() {
    GuildListPanel::OnCreated();
    // The news that a request was turned down come as a change of the guild.
    User::instance->eventChangeGuildInfo.Add(this, [this](GuildInfo*) { reserveReqInfo = true; });
}

std::string GuildRequestPanel::ButtonTitle() const { return LC("신청 취소"); }

void GuildRequestPanel::OnLateFrame() {
    // The flag is cleared as it is read, so several events before this point cost one request.
    if (std::exchange(reserveReqInfo, false))
        ReqInfo();
}

void GuildRequestPanel::ReqInfo() {
    ServerRequest request{.action = "/getGuildsJoinRequest",
                          .show = [this](const Json& reply) { TakeList(reply); }};
    request.Send(this);
}

void GuildRequestPanel::OnClickCancelRequest(GuildItem& guildItem) {
    // Copied, because the reply comes later, when the row behind the reference may be gone.
    int guildIdx = guildItem.guildInfo.guildIdx;
    ServerRequest request{.action = "/cancelRequestGuild",
                          .body = Json::Object({{"guildIdx", guildIdx}})};
    request.show = [this, guildIdx](const Json&) {
        SocialWidgets::GoodNews(LC("길드 가입 신청을 취소하였습니다."));
        Remove(guildIdx);
    };
    request.Ask(this, LC("길드 신청 취소"),
                Format(LC("[{0}]에 가입 신청한 내역을 취소하시겠습니까?"),
                       StringUtil::StripTags(guildItem.guildInfo.guildName)));
}
