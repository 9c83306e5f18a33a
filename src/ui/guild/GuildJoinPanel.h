#pragma once

#include "engine/ui/InputField.h"
#include "ui/guild/GuildListPanel.h"

// The guilds of one join type that have room, to search and to join or ask.
class GuildJoinPanel : public GuildListPanel {
    COMPONENT(GuildJoinPanel, GuildListPanel, joinType, textRemainRefreshTime, inputFieldSearch,
              buttonSearch, buttonRefresh)
    REQUIRED(textRemainRefreshTime, inputFieldSearch, buttonSearch, buttonRefresh)

    int joinType = 0;  // 0 at once, 1 by approval
    Ref<Label> textRemainRefreshTime;
    Ref<InputField> inputFieldSearch;
    Ref<Button> buttonSearch, buttonRefresh;
    DateTimeOffset lastRefreshTime;
    int intRemainRefreshTime = 0;  // 0: the list may be refreshed

    void ReqInfo(const std::string& searchGuildName = {});
    void OnClickRefresh();
    void OnClickSearch();
    void OnClickJoin(GuildItem& guildItem);
    double GetRemainRefreshTime() const;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    std::string ButtonTitle() const override;
    void OnAction(GuildItem& row) override { OnClickJoin(row); }
    void CountDown();

    bool hasAsked = false;
};
