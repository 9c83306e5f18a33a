/*
 * Keeps the guilds of the last reply and draws them as rows. TakeList and Remove change guildInfos
 * and then call RefreshInfo, which has to follow every change.
 */
#include "ui/guild/GuildListPanel.h"

#include "core/io/FJson.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildListPanel)

void GuildListPanel::OnCreated() {
    // Rows already under the parent, inactive ones included, are connected here; the last callback
    // in RefreshInfo serves the others.
    for (GuildItem* row : guildItemParent->GetComponentsInChildren<GuildItem>(true))
        Listen(*row);
    RefreshInfo();
}

void GuildListPanel::Listen(GuildItem& row) {
    row.eventAction.Add(this, &GuildListPanel::OnAction);
}

void GuildListPanel::RefreshInfo() {
    objectEmpty->SetActive(guildInfos.empty());
    SocialWidgets::FillRows<GuildItem>(
        *guildItemParent, guildInfos,
        [this](GuildItem& row, const GuildInfo& guild) {
            row.SetGuildInfo(guild);
            row.textButtonTitle->text = ButtonTitle();
        },
        [this](GuildItem& row) { Listen(row); });
}

void GuildListPanel::TakeList(const Json& reply) {
    guildInfos.clear();
    FJson::Read(reply["guildInfos"], guildInfos);
    RefreshInfo();
}

void GuildListPanel::Remove(int guildIdx) {
    std::erase_if(guildInfos, [&](const GuildInfo& guild) { return guild.guildIdx == guildIdx; });
    RefreshInfo();
}
