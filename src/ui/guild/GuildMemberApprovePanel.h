#pragma once

#include "ui/framework/ServerRequest.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/guild/GuildMemberItem.h"

// The players who ask to join the guild, for its master and vice masters to let in or turn down.
class GuildMemberApprovePanel : public Component {
    COMPONENT(GuildMemberApprovePanel, Component, memberItemParent, objectEmpty, noticeChild)
    REQUIRED(memberItemParent, objectEmpty, noticeChild)

    Ref<SceneObject> memberItemParent, objectEmpty;
    Ref<NoticeChild> noticeChild;  // while somebody waits
    std::vector<GuildMemberInfo> requestMembers;

    void ReqInfo();
    void RefreshInfo();
    void OnClickApprove(GuildMemberItem& memberItem);
    void OnClickReject(GuildMemberItem& memberItem);

    void OnCreated() override;
    void OnEnabled() override { reserveReqInfo = true; }
    void OnLateFrame() override;

private:
    void OnChangeMembers();
    void Listen(GuildMemberItem& row);
    // The request that settles an applicant's case and takes it off the list.
    ServerRequest Decision(const char* action, const char* logCause,
                           const GuildMemberInfo& applicant, std::function<void()> tell);

    bool reserveReqInfo = false;
};
