/*
 * Lists the members that User holds, sorted by the chosen radio item. It sends no request of its
 * own: coming into view or changing the order reserves one with GuildInfoPanel, and the rows are
 * redrawn when User reports changed members.
 */
#include "ui/guild/GuildMemberPanel.h"

#include "player/User.h"
#include "ui/framework/UiSound.h"
#include "ui/guild/GuildInfoPanel.h"
#include "ui/guild/GuildMemberItem.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildMemberPanel)

void GuildMemberPanel::OnCreated() {
    User& user = *User::instance;
    user.eventChangeGuildMemberInfos.Add(
        this, [this](const std::vector<GuildMemberInfo>&) { RefreshInfo(); });
    // A new grade of the player's own changes what every row offers.
    user.eventChangeGuildMemberInfo.Add(this, [this](GuildMemberInfo&) { RefreshInfo(); });
    sortTypeRadioMenu->eventSelectItem.Add(this, &GuildMemberPanel::OnChangeSortType);
}

void GuildMemberPanel::ReserveReqInfo() {
    // The link is optional; without it the panel shows what User already has.
    if (guildInfoPanel)
        guildInfoPanel->ReserveReqInfo();
}

void GuildMemberPanel::RefreshInfo() {
    // The index is cast straight to the sort type, so the menu's items must keep the order of the
    // enum.
    auto order = GuildMemeberSortType(sortTypeRadioMenu->GetCurrentIdx());
    SocialWidgets::FillRows<GuildMemberItem>(*memberItemParent,
                                             User::instance->GetGuildMemberInfosSorted(order),
                                             [](GuildMemberItem& row, const GuildMemberInfo& info) {
                                                 row.SetGuildMemberInfo(info, true);
                                             });
}

void GuildMemberPanel::OnChangeSortType(int) {
    ReserveReqInfo();
    // Sorts the members at hand right away, without waiting for the reserved fetch.
    RefreshInfo();
    UiSound::Play(&AudioClips::tabButtonSound);
}
