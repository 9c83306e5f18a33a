/*
 * Shows the tabs that fit the player's membership and rank, and moves the player off a tab that is
 * no longer offered. Events of the user drive it: a change of the guild or of the remote config
 * refreshes the main tabs, and a change of members the sub tabs. The dot for joining is also
 * refreshed when a chapter is cleared.
 */
#include "ui/guild/GuildTabManager.h"

#include "data/rules/GuildRules.h"
#include "player/User.h"
#include "ui/framework/TabItem.h"

REGISTER_COMPONENT(GuildTabManager)

namespace {
// The values index guildTabMenu->tabItems, so their order must match the order of the tabs there.
enum Tab : size_t { joinTab, infoTab, shopTab, rankingTab, battleTab, defenseTab };
// The last chapter without the dot: 11099 cleared shows none, 11100 does, as long as the player
// has no guild.
constexpr int lastChapterWithoutGuilds = 11099;
}  // namespace

void GuildTabManager::OnCreated() {
    User& user = *User::instance;
    user.eventChangeGuildInfo.Add(this, [this](GuildInfo*) { RefreshGuildTab(); });
    user.eventChangeRemoteConfig.Add(this, &GuildTabManager::RefreshGuildTab);
    user.eventChangeGuildMemberInfos.Add(
        this, [this](const std::vector<GuildMemberInfo>&) { RefreshSubTab(); });
    user.eventChangeGuildMemberInfo.Add(this, [this](GuildMemberInfo&) { RefreshSubTab(); });
    // The door shows this dot too, also to a player who has never been inside.
    user.eventClearedChapter.Add(this, &GuildTabManager::RefreshJoinNotice);
    RefreshJoinNotice();
}

// The menu opens with the joining tab by itself; a shortcut may have chosen another since.
void GuildTabManager::OnFirstRun() {
    RefreshGuildTab();
    RefreshSubTab();
}

void GuildTabManager::RefreshGuildTab() {
    guildTabMenu->Init();
    const std::vector<Ref<TabItem>>& tabs = guildTabMenu->tabItems;
    auto isOpen = [&](Tab tab) { return guildTabMenu->currentItem == tabs[tab]; };
    bool isMember = User::instance->guildInfo != nullptr;

    tabs[joinTab]->object->SetActive(!isMember);
    tabs[infoTab]->object->SetActive(isMember);
    tabs[battleTab]->object->SetActive(isMember && showGuildBattle);
    tabs[defenseTab]->object->SetActive(isMember && showGuildBattle);
    // Shop and ranking serve both kinds of player, so whoever has them open stays there when
    // joining or leaving.
    if (isMember && isOpen(joinTab))
        tabs[infoTab]->Activate(false);
    else if (!isMember && (isOpen(infoTab) || isOpen(battleTab) || isOpen(defenseTab)))
        tabs[joinTab]->Activate(false);
    RefreshJoinNotice();
}

void GuildTabManager::RefreshJoinNotice() {
    const User& user = *User::instance;
    noticeChildForJoin->SetNotice(!user.guildInfo &&
                                  user.userInfo->clearedChapterNum > lastChapterWithoutGuilds);
}

void GuildTabManager::RefreshSubTab() {
    const Ref<TabItem>& approval = guildInfoSubTab->tabItems[1];
    // A smaller number is a higher grade, so this means any grade above plain member.
    bool isOffered = User::instance->GetMyGuildRank() < int(GuildRank::member);
    // Whoever has left the guild starts with the members in the next one.
    if ((!isOffered || !User::instance->guildInfo) && guildInfoSubTab->currentItem == approval)
        guildInfoSubTab->tabItems[0]->Activate(false);
    approval->object->SetActive(isOffered);
}
