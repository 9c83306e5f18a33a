/*
 * Fetches the players who applied to the guild, lists them and sends the decision on each. Every
 * change to requestMembers is followed by RefreshInfo, which keeps the rows, the empty sign and
 * the notice in step. A fetch is started by the panel coming into view or by a change of the
 * guild's members. Approving and rejecting share Decision, which builds the request; Ask then puts
 * the question to the player.
 */
#include "ui/guild/GuildMemberApprovePanel.h"

#include "core/io/FJson.h"
#include "core/text/StringUtil.h"
#include "data/rules/GuildRules.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/guild/GuildWidgets.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildMemberApprovePanel)

void GuildMemberApprovePanel::OnCreated() {
    for (GuildMemberItem* row : memberItemParent->GetComponentsInChildren<GuildMemberItem>(true))
        Listen(*row);
    // The server has the members fetched anew whenever a request comes or goes.
    User::instance->eventChangeGuildMemberInfos.Add(
        this, [this](const std::vector<GuildMemberInfo>&) { OnChangeMembers(); });
    RefreshInfo();
}

void GuildMemberApprovePanel::OnChangeMembers() {
    // A player whose grade doesn't allow managing must see neither applicants nor a notice, so the
    // list is emptied without asking the server. This also covers losing the grade while the panel
    // exists.
    if (!GuildRules::MayManage(GuildRank(User::instance->GetMyGuildRank()))) {
        requestMembers.clear();
        RefreshInfo();
    } else if (object->ActiveInHierarchy()) {
        // Only marks the wish: coming into view and several member changes within one frame end in
        // a single request in OnLateFrame.
        reserveReqInfo = true;
    } else {
        ReqInfo();  // for the dots
    }
}

void GuildMemberApprovePanel::Listen(GuildMemberItem& row) {
    // GuildMemberItem doesn't require these two buttons, but the rows of this panel must have
    // them. The handler holds the row, not the applicant, so it acts on whoever the row shows at
    // the moment of the click.
    row.buttonApproveJoin->eventClick.Add(this, [this, &row] { OnClickApprove(row); });
    row.buttonRejectJoin->eventClick.Add(this, [this, &row] { OnClickReject(row); });
}

void GuildMemberApprovePanel::OnLateFrame() {
    if (std::exchange(reserveReqInfo, false))
        ReqInfo();
}

void GuildMemberApprovePanel::ReqInfo() {
    ServerRequest request{.action = "/getRequestMembers", .body = GuildWidgets::OwnGuild()};
    request.show = [this](const Json& reply) {
        // The reply holds the whole list, so the old one is dropped first.
        requestMembers.clear();
        FJson::Read(reply["requestMembers"], requestMembers);
        RefreshInfo();
    };
    request.Send(this);
}

void GuildMemberApprovePanel::RefreshInfo() {
    objectEmpty->SetActive(requestMembers.empty());
    // The notice follows the list itself, so it goes out when the last applicant is settled.
    noticeChild->SetNotice(!requestMembers.empty());
    SocialWidgets::FillRows<GuildMemberItem>(
        *memberItemParent, requestMembers,
        [](GuildMemberItem& row, const GuildMemberInfo& info) {
            // Applicants are shown without guild points.
            row.SetGuildMemberInfo(info, false);
        },
        [this](GuildMemberItem& row) { Listen(row); });
}

ServerRequest GuildMemberApprovePanel::Decision(const char* action, const char* logCause,
                                                const GuildMemberInfo& applicant,
                                                std::function<void()> tell) {
    std::string guildName = User::instance->GetGuildName();
    ServerRequest request{.action = action, .body = GuildWidgets::OwnGuild()};
    request.body.Set("guildName", guildName);
    request.body.Set("otherUserIdx", applicant.userIdx);
    // Copies everything it uses, the applicant included: the reference given to Decision points
    // into a row, which may be refilled before the reply comes. The log gets the nickname as it
    // is, while the messages use it with its tags stripped.
    request.settle = [=](const Json&) {
        tell();
        GuildWidgets::Log("길드 정보", logCause, guildName, applicant.userNickName);
    };
    request.show = [this, userIdx = applicant.userIdx](const Json&) {
        // Found by userIdx and not by position, since the list may have been fetched anew while
        // the request was on its way. If the applicant is already gone, nothing is erased.
        std::erase_if(requestMembers,
                      [&](const GuildMemberInfo& info) { return info.userIdx == userIdx; });
        RefreshInfo();
    };
    return request;
}

void GuildMemberApprovePanel::OnClickApprove(GuildMemberItem& memberItem) {
    std::string name = StringUtil::StripTags(memberItem.guildMemberInfo.userNickName);
    auto tell = [name] {
        SocialWidgets::GoodNews(Format(LC("[{0}]님의 가입이 승인되었습니다."), name));
    };
    Decision("/approveMember", "승인", memberItem.guildMemberInfo, tell)
        .Ask(this, LC("길드 가입 승인"),
             Format(LC("[{0}]님의 가입 신청을 <color=#00ff00>승인</color>하시겠습니까?"), name));
}

void GuildMemberApprovePanel::OnClickReject(GuildMemberItem& memberItem) {
    std::string name = StringUtil::StripTags(memberItem.guildMemberInfo.userNickName);
    auto tell = [name] {
        AlertUI::instance->ShowAlert(Format(LC("[{0}]님의 가입 신청이 거절되었습니다."), name));
    };
    Decision("/rejectMember", "신청 거절", memberItem.guildMemberInfo, tell)
        .Ask(this, LC("길드 가입 거절"),
             Format(LC("[{0}]님의 가입 신청을 <color=#ff0000>거절</color>하시겠습니까?"), name));
}
