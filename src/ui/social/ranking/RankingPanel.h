/*
 * Declares the panel whose visits each send a ranking request, and whose rows are collected once,
 * on creation.
 */
#pragma once

#include "ui/framework/TabMenu.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/ranking/RankingItem.h"

// The strongest players, with a tab for each way to count power.
class RankingPanel : public Visited<Component> {
    COMPONENT(RankingPanel, Component, itemParent, myRankingItem, tabMenu)
    REQUIRED(itemParent, tabMenu)

    int rankType = 0;
    Ref<SceneObject> itemParent;
    // May be left unset, unlike the two required members, so RefreshRankings tests it before each
    // use.
    Ref<RankingItem> myRankingItem;
    Ref<TabMenu> tabMenu;

    void RefreshRankings();
    void OnEventTab(TabItem& tabItem);

    void OnCreated() override;

private:
    void OnVisit() override { RefreshRankings(); }

    std::vector<Ref<RankingItem>> rankingItems;
};
