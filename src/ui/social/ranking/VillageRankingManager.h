#pragma once

#include "ui/social/SocialWidgets.h"
#include "ui/social/ranking/RankingItem.h"

// The village's board of the players who have come farthest, each beside a hologram.
class VillageRankingManager : public Visited<Component> {
    COMPONENT(VillageRankingManager, Component, itemParent)
    REQUIRED(itemParent)

    Ref<SceneObject> itemParent;

    void RefreshRankings();
    void OnStartChapterOrBattle() { RefreshRankings(); }

    void OnCreated() override;

private:
    void OnVisit() override { RefreshRankings(); }

    std::vector<Ref<RankingItem>> rankingItems;
};
