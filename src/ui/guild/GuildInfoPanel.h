#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/guild/GuildBonusPanel.h"
#include "ui/guild/GuildMemberPanel.h"
#include "ui/guild/PopupGuildManageGuild.h"

// The player's own guild: name, level, notice and bonuses. It fetches the guild whenever it or the
// member list comes into view.
class GuildInfoPanel : public Component {
    COMPONENT(GuildInfoPanel, Component, textGuildName, textGuildDesc, textNotice, textLevel,
              textExp, imageExp, imageMark, textMasterName, textHumanNum, textMyRank,
              buttonManageGuild, guildMemberPanel, guildBonusPanel)
    REQUIRED(textGuildName, textGuildDesc, textNotice, textLevel, textExp, imageExp, textMasterName,
             textHumanNum, textMyRank, buttonManageGuild, guildMemberPanel, guildBonusPanel)

    Ref<Label> textGuildName, textGuildDesc, textNotice, textLevel, textExp;
    Ref<SlicedProgressBar> imageExp;
    Ref<Image> imageMark;
    Ref<Label> textMasterName, textHumanNum, textMyRank;
    Ref<Button> buttonManageGuild;
    Ref<GuildMemberPanel> guildMemberPanel;
    Ref<GuildBonusPanel> guildBonusPanel;
    bool reserveReqInfo = false;

    void ReserveReqInfo() { reserveReqInfo = true; }  // one request at the end of the frame
    void ReqInfo();
    void RefreshInfo();
    void OnClickManageGuild();

    void OnCreated() override;
    void OnEnabled() override { ReserveReqInfo(); }
    void OnLateFrame() override;

private:
    void ShowGuild(const GuildInfo& guild);
    void ShowNoGuild();
};
