#pragma once

#include "ui/guild/GuildMemberItem.h"
#include "ui/guild/GuildRequest.h"

// The players who ask to join the guild, for its master and vice masters to let in or turn down.
class GuildMemberApprovePanel : public Component {
    COMPONENT(GuildMemberApprovePanel, Component, memberItemParent, objectEmpty)
    REQUIRED(memberItemParent, objectEmpty)

    Ref<SceneObject> memberItemParent, objectEmpty;
    std::vector<GuildMemberInfo> requestMembers;

    void ReqInfo();
    void RefreshInfo();
    void OnClickApprove(GuildMemberItem& memberItem);
    void OnClickReject(GuildMemberItem& memberItem);

    void OnCreated() override;
    void OnEnabled() override { reserveReqInfo = true; }
    void OnLateFrame() override;

private:
    void Listen(GuildMemberItem& row);
    // The request that settles an applicant's case and takes it off the list.
    GuildRequest Decision(const char* action, const char* logCause,
                          const GuildMemberInfo& applicant, std::function<void()> tell);

    bool reserveReqInfo = false;
};
