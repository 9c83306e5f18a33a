#pragma once

#include "core/io/Json.h"
#include "ui/guild/GuildRankingItem.h"

// The best guilds or those around the player's own, fetched whenever the panel comes into view.
class GuildRankingPanel : public Component {
    COMPONENT(GuildRankingPanel, Component, rankType, itemParent, myRankingItem, objectEmpty,
              podiumItems)
    REQUIRED(itemParent, myRankingItem, objectEmpty)
    ENUM_MEMBER(RankType, Top50, My)

    RankType rankType = RankType::Top50;
    Ref<SceneObject> itemParent;
    Ref<GuildRankingItem> myRankingItem;
    Ref<SceneObject> objectEmpty;
    std::vector<Ref<GuildRankingItem>> podiumItems;  // show the first of the list once more

    void RefreshRankings();

    void OnCreated() override;
    void OnEnabled() override { reserveRefresh = true; }
    void OnLateFrame() override;

private:
    void ShowReply(const Json& reply);
    void ShowList(const std::vector<GuildRankingInfo>& rankings);

    bool reserveRefresh = false;
};
