#pragma once

#include "ui/framework/TabMenu.h"
#include "ui/framework/widgets/NoticeChild.h"

// Offers the tabs of the guild screen that a player with or without a guild can use.
class GuildTabManager : public Component {
    COMPONENT(GuildTabManager, Component, guildTabMenu, guildInfoSubTab, noticeChildForJoin)
    REQUIRED(guildTabMenu, guildInfoSubTab, noticeChildForJoin)

    Ref<TabMenu> guildTabMenu;     // joining, information, shop, ranking, battle, defense
    Ref<TabMenu> guildInfoSubTab;  // members, approval
    Ref<NoticeChild> noticeChildForJoin;
    static inline bool showGuildBattle = true;  // the tabs of battle and defense

    void RefreshGuildTab();
    void RefreshSubTab();

    void OnCreated() override;
    void OnFirstRun() override;

private:
    void RefreshJoinNotice();
};
