#pragma once

#include "ui/guild/GuildListPanel.h"

// The guilds that the player has asked to join; each request can be taken back.
class GuildRequestPanel : public GuildListPanel {
    COMPONENT(GuildRequestPanel, GuildListPanel)

    void ReqInfo();
    void OnClickCancelRequest(GuildItem& guildItem);

    void OnCreated() override;
    void OnEnabled() override { reserveReqInfo = true; }
    void OnLateFrame() override;

private:
    std::string ButtonTitle() const override;
    void OnAction(GuildItem& row) override { OnClickCancelRequest(row); }

    bool reserveReqInfo = false;
};
